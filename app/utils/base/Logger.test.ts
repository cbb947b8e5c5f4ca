import { expect, it, vi } from 'vitest';
import { Logger } from './Logger';

it.each([
  // topics → what prints of a plain line and of one on "variable"
  [Logger.enabledTopics, []], // as the app starts
  [{}, ['x', '[variable] x']],
  [{ variable: false }, []],
  [{ variable: true, scroll: false }, ['[variable] x']],
  [{ scroll: true }, []],
])('with the topics %j prints %j', (topics, expected) => {
  const print = vi.spyOn(console, 'log').mockReturnValue();
  Logger.enabledTopics = topics;
  Logger.debug('x');
  Logger.debugOnTopic('variable', 'x');
  expect(print.mock.calls.flat()).toEqual(expected);
  print.mockRestore();
});
