import { expect, it } from 'vitest';
import { Emitter } from './Emitter';

type Events = { ready: void; count: number };

it('calls the handlers in order, once where asked, and lets go', () => {
  const heard: string[] = [];
  const emitter = new Emitter<Events>();
  const listener = new Emitter<object>();
  emitter.on('count', (n) => heard.push(`on ${n}`));
  emitter.once('count', (n) => heard.push(`once ${n}`));
  listener.listenTo(emitter, 'count', (n) => heard.push(`listener ${n}`));
  emitter.trigger('count', 1);
  listener.stopListening(emitter);
  emitter.trigger('count', 2);
  emitter.trigger('ready');
  expect(heard).toEqual(['on 1', 'once 1', 'listener 1', 'on 2']);
});

it('a handler that stops another one during the event does not disturb the round', () => {
  const heard: string[] = [];
  const emitter = new Emitter<Events>();
  emitter.on('ready', () => emitter.off('ready'));
  emitter.on('ready', () => heard.push('second'));
  emitter.trigger('ready');
  emitter.trigger('ready');
  expect(heard).toEqual(['second']);
});
