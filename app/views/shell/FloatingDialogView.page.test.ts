import '../../../style/main.css';
import { beforeEach, expect, it } from 'vitest';
import { mask } from '../../platform/mask';
import { ZORV } from '../../utils/base/ZORV';
import { FloatingDialogView } from './FloatingDialogView';

const find = (selector: string) => document.querySelector<HTMLElement>(selector)!;

beforeEach(() => {
  document.body.innerHTML = '<main id="mainView"><input></main><div id="modalContainerfloating" hidden></div>';
  document.body.className = 'navigation-active';
});

it.each([true, false])('with avoidBlockUI %s the screen behind keeps taps and the focus, or loses both', (avoidBlockUI) => {
  find('input').focus();
  void FloatingDialogView.show({ title: 'Chat', avoidBlockUI });
  const getsTaps = document.elementFromPoint(innerWidth / 2, innerHeight - 20) === find('main');
  expect([getsTaps, document.activeElement === find('input')]).toEqual([avoidBlockUI, avoidBlockUI]);
  FloatingDialogView.hide();
  expect(mask.isBlocked()).toBe(false);
});

it.each([
  ['.head_ai', ['zorvchatai']],
  ['.message-teacher-ai', ['zorvchatai']],
  ['.close_button-floating-dialog', []],
])('%s closes the card and leads to %j', async (control, expected) => {
  const gone: unknown[] = [];
  const stop = ZORV.on('gotoURL', (route) => gone.push(route));
  const answer = FloatingDialogView.show({ title: 'Chat', message: 'Try it' });
  find(control).click();
  stop();
  expect([await answer, gone]).toEqual(['closed', expected]);
});
