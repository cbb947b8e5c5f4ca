import { beforeEach, expect, it } from 'vitest';
import { userEvent } from 'vitest/browser';
import { nativeBackButtonActivated } from '../../conf/backButton';
import { mask } from '../../platform/mask';
import { BottomDialogView } from './BottomDialogView';
import { DialogBox } from './DialogBox';
import { FloatingDialogView } from './FloatingDialogView';
import { StartupMsgBox } from './StartupMsgBox';

const find = (selector: string) => document.querySelector<HTMLElement>(selector)!;

beforeEach(() => {
  document.body.innerHTML = `<main id="mainView"><button id="behind"></button></main>
    <div id="modalContainerfloating" hidden></div><div id="modalContainerbottom" hidden></div>
    <div id="modalContainerStartup" hidden></div><div id="modalContainer" hidden></div>`;
});

it('closing the sheet does not free the app under an open dialog', () => {
  void DialogBox.show({ message: 'Sure?' });
  void BottomDialogView.show({ title: 'News' });
  BottomDialogView.hide();
  expect(mask.isBlocked()).toBe(true);
  expect(document.activeElement).toBe(find('#dialogbox .btn-ok'));
  DialogBox.hide();
  expect(mask.isBlocked()).toBe(false);
});

it.each([
  ['Escape', () => userEvent.keyboard('{Escape}')],
  ['the back button', nativeBackButtonActivated],
])('%s closes one layer after the other, and the focus follows', async (_, leave) => {
  find('#behind').focus();
  const sheet = BottomDialogView.show({ title: 'News', btnOK: 'look' });
  const card = FloatingDialogView.show({ title: 'Chat', avoidBlockUI: true });
  const box = StartupMsgBox.show({ title: 'Hello', closeCaption: 'Close' });
  const question = DialogBox.show({ message: 'Sure?', btnNO: 'No' });
  expect(find('#modalContainerbottom').inert).toBe(true);

  await leave();
  expect(await question).toBe('no');
  await leave();
  expect(await box).toBe('closed');
  expect([mask.isBlocked(), document.activeElement]).toEqual([true, find('#bottom-dialog')]);
  await leave();
  expect(await sheet).toBe('closed');
  expect([mask.isBlocked(), document.activeElement]).toEqual([false, find('#behind')]);
  await leave();
  expect(await card).toBe('closed');
});

it('a sheet shows its texts plain and unchanged, and has a button only when it is given one', async () => {
  const answer = BottomDialogView.show({ message: '<b>News</b>', btnOK: 'look' });
  expect([find('#sheet-message').textContent, find('.btn-ok').textContent]).toEqual(['<b>News</b>', 'look']);
  find('.btn-ok').click();
  expect(await answer).toBe('ok');

  const bare = BottomDialogView.show({ title: 'News' });
  expect(find('.btn-ok, #sheet-message')).toBeNull();
  find('.close_button-bottom-dialog').click();
  expect(await bare).toBe('closed');
});
