import '../../../style/main.css';
import { beforeEach, expect, it } from 'vitest';
import { StartupMsgBox } from './StartupMsgBox';

const find = (selector: string) => document.querySelector<HTMLElement>(selector)!;

beforeEach(() => {
  document.body.innerHTML = '<div id="modalContainerStartup" hidden></div>';
});

it('keeps the formatting of a message, and nothing that could run', () => {
  const hostile = '<b>Hola</b><img src="data:," onerror="alert(1)"><a href="javascript:alert(1)">here</a><script>alert(1)</script>';
  void StartupMsgBox.show({ title: hostile, message: hostile });
  expect(document.querySelectorAll('#startupbox b')).toHaveLength(2);
  expect(find('#startupbox :is([onerror], [href], script, .btn)')).toBeNull();
});

it.each([
  ['https://school.example/offer', 'https://school.example/offer'],
  ['javascript:alert(1)//https://', null],
  ['intent://pay', null],
  ['#config', null],
])('the action for %s leads to %s', (btnURL, address) => {
  void StartupMsgBox.show({ showCloseButton: true, buttonLabel: 'Look', btnURL });
  expect(find('.btn-startup').getAttribute('href')).toBe(address);
});

it.each([
  ['.btn-ok', 'ok'],
  ['.btn-startup', 'closed'],
  ['.close_button-startup-dialog', 'closed'],
  ['#startup-message .btn-redlight', 'closed'],
])('%s closes it with the answer "%s"', async (control, expected) => {
  const message = '<button class="btn-redlight">Fine</button>';
  const answer = StartupMsgBox.show({ message, showCloseButton: true, buttonLabel: 'Look', closeCaption: 'Close' });
  find(control).click();
  expect(await answer).toBe(expected);
});

it('a long message scrolls, and its button stays on the screen', () => {
  void StartupMsgBox.show({ message: '<p>News</p>'.repeat(200), closeCaption: 'Close' });
  expect(find('.btn-ok').getBoundingClientRect().bottom).toBeLessThan(innerHeight);
});
