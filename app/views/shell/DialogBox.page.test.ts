import { html } from 'lit-html';
import { beforeEach, expect, it, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { dropDownTemplate, radioListTemplate, tickBoxTemplate } from '../../../templates/shell/choiceTemplates';
import { mask } from '../../platform/mask';
import { replaceStrings } from '../../utils/localization/STR';
import { DialogBox } from './DialogBox';

const layer = () => document.querySelector<HTMLElement>('#modalContainer')!;
const button = (name: string) => layer().querySelector<HTMLButtonElement>(`.btn-${name}`)!;

beforeEach(() => {
  document.body.innerHTML = '<main id="mainView"></main><div id="modalContainer" hidden></div><div id="busy" hidden></div>';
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

it('a text of the string table keeps its formatting, and what is put into it stays text', () => {
  replaceStrings({ accountDoesntExist: '<b title="{email}">{email}</b>' });
  const email = '" id="x"><a href="#config">me</a>';
  void DialogBox.show({ message: { key: 'accountDoesntExist', values: { email } } });
  expect(layer().querySelector('b')?.textContent).toBe(email);
  expect(layer().querySelector('a, #x')).toBeNull();
});

it.each([
  [{}, 'ok'],
  [{ btnNO: 'No' }, 'no'],
  [{ showCloseButton: true }, 'closed'],
  [{ btnNO: 'No', content: html`<select><option>one</option></select>` }, 'no'],
])('Escape takes the way out that changes least (%#)', async (params, expected) => {
  const answer = DialogBox.show(params);
  await userEvent.keyboard('{Escape}');
  expect(await answer).toBe(expected);
});

it('tells what is chosen in its lists, and starts each dialog afresh', async () => {
  const told: unknown[] = [];
  const tell = (value: unknown) => told.push(value);
  const list = { label: 'Course', chosen: 'b', onChoose: tell, choices: ['a', 'b'].map((name) => ({ name, label: name })) };
  const grouped = [{ name: 'all', label: 'All', isOptGroup: true }, ...list.choices];
  const content = html`${dropDownTemplate({ ...list, id: 'one', choices: grouped })}${radioListTemplate({ ...list, id: 'two' })}
    ${tickBoxTemplate('Never again', false, tell)}`;
  const chosen = () => [...layer().querySelectorAll<HTMLInputElement>('optgroup :checked, input:checked')].map(({ value }) => value);

  void DialogBox.show({ content });
  await userEvent.selectOptions(layer().querySelector('select')!, 'a');
  for (const input of layer().querySelectorAll<HTMLElement>('input[value=a], [type=checkbox]')) input.click();
  expect(told).toEqual(['a', 'a', true]);
  void DialogBox.show({ content });
  expect(chosen()).toEqual(['b', 'b']);
});

it('the app stays blocked until both the dialog and the work behind it have ended', () => {
  mask.busy('Loading');
  void DialogBox.show({});
  mask.idle();
  expect(mask.isBlocked()).toBe(true);
  mask.busy('Loading');
  DialogBox.hide();
  expect(mask.isBlocked()).toBe(true);
  mask.idle();
  expect(mask.isBlocked()).toBe(false);
});
