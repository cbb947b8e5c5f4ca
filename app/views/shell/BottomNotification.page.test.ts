import { beforeEach, expect, it, vi } from 'vitest';
import strings from '../../../course/strings/en.json';
import { LocalParams } from '../../utils/device/LocalParams';
import { Session } from '../../utils/learning/Session';
import { replaceStrings } from '../../utils/localization/STR';
import { DO_NOT_ASK_DOWNLOAD_AGAIN, soundNotices } from '../../utils/sound/soundNotices';
import { BottomNotification } from './BottomNotification';

const find = (selector: string) => document.querySelector<HTMLElement>(selector)!;
const isVisible = () => find('#bottomNotification').matches('.visible:not([inert])');
const tap = (label: string) => [...document.querySelectorAll('button')].find(({ textContent }) => textContent === label)!.click();

beforeEach(() => {
  document.body.innerHTML = '<div id="bottomNotification" inert></div>';
  replaceStrings(strings);
});

it('follows a download, and stays away once the learner has pushed it away', () => {
  BottomNotification.show(soundNotices.progress({}));
  BottomNotification.updateProgress(64);
  BottomNotification.updateTitle('Installing');
  expect([find('.meter-progress').style.width, find('h2').textContent, isVisible()]).toEqual(['64%', 'Installing', true]);
  find('.btn-hide-bottomnotification').click();
  BottomNotification.update(soundNotices.progress({}));
  BottomNotification.updateProgress(80);
  expect(isVisible()).toBe(false);
});

it('a first notice lies before a download, which goes on behind it, and leaves the cards alone', () => {
  const title = () => isVisible() && find('h2').textContent;
  BottomNotification.showFirst({ title: 'Log in' });
  BottomNotification.show(soundNotices.progress({}));
  BottomNotification.updateTitle('Installing');
  const seen = [title()];
  for (const panel of ['flashcard', 'index']) {
    Session.setCurrentView(panel);
    seen.push(title());
  }
  BottomNotification.hide();
  seen.push(title());
  find('.btn-hide-bottomnotification').click();
  expect([...seen, title()]).toEqual(['Log in', 'Installing', 'Log in', 'Log in', false]);
});

it('stays for a retry, has gone before "Later" acts, and forgets the actions of the notice before', () => {
  const callBackRetry = vi.fn(isVisible);
  const callBackLater = vi.fn(isVisible);
  for (const actions of [{ callBackRetry, callBackLater }, {}]) {
    BottomNotification.show(soundNotices.needConnection(actions));
    tap('Retry now');
    tap('Later');
  }
  expect([callBackRetry, callBackLater].map(({ mock }) => mock.results.map(({ value }) => value))).toEqual([[true], [false]]);
});

it('the box notes when it was ticked, and is empty the next time', () => {
  const failure = soundNotices.error({ errorMessage: 'Full', avoidNextTime: true });
  const beforeMs = Date.now();
  BottomNotification.show(failure);
  find('input').click();
  expect(Number(LocalParams.getParam(DO_NOT_ASK_DOWNLOAD_AGAIN))).toBeGreaterThanOrEqual(beforeMs);
  expect(isVisible()).toBe(false);
  BottomNotification.show(failure);
  expect(find('input:checked')).toBeNull();
});
