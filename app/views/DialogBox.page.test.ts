import { html } from 'lit-html';
import { beforeEach, expect, it, vi } from 'vitest';
import { DialogBox } from './DialogBox';

const layer = () => document.querySelector<HTMLElement>('#modalContainer')!;
const button = (name: string) => layer().querySelector<HTMLButtonElement>(`.btn-${name}`)!;

beforeEach(() => {
  document.body.innerHTML = '<main id="mainView"></main><div id="modalContainer" hidden></div>';
});

it('answers what was chosen, shows what it is given as text, and frees the app', async () => {
  const answer = DialogBox.show({ title: '<b>Hola</b>', message: html`<em>${'<i>'}</em>`, btnOK: 'go on', btnNO: 'No' });
  expect(layer().querySelector('h2')?.textContent).toBe('<b>Hola</b>');
  expect(layer().querySelector('em')?.textContent).toBe('<i>');
  expect(button('ok').textContent).toBe('Go on');
  expect(document.querySelector('main')?.inert).toBe(true);
  button('no').click();
  expect(await answer).toBe('no');
  expect([layer().hidden, document.querySelector('main')?.inert]).toEqual([true, false]);
});

it('a dialog asked for in an answer stays, and the replaced one never answers', async () => {
  const replaced = vi.fn();
  void DialogBox.show({ message: 'first' }).then(replaced);
  const next = DialogBox.show({ message: 'second' }).then(() => void DialogBox.show({ message: 'third' }));
  button('ok').click();
  await next;
  expect(layer().textContent).toContain('third');
  expect(DialogBox.isOpen()).toBe(true);
  expect(replaced).not.toHaveBeenCalled();
});

it('a tap beside it closes it after a second, and only if that is allowed', async () => {
  vi.useFakeTimers();
  const answer = DialogBox.show({ canDiscard: true });
  layer().click();
  expect(DialogBox.isOpen()).toBe(true);
  vi.advanceTimersByTime(1000);
  button('ok').parentElement?.click();
  expect(DialogBox.isOpen()).toBe(true);
  layer().click();
  expect(await answer).toBe('discard');
  void DialogBox.show({});
  vi.advanceTimersByTime(2000);
  layer().click();
  expect(DialogBox.isOpen()).toBe(true);
  vi.useRealTimers();
});
