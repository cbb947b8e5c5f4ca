import { afterEach, beforeEach, expect, it, onTestFinished, vi } from 'vitest';
import strings from '../../../course/strings/en.json';
import { ZORV } from '../../utils/base/ZORV';
import { CONST } from '../../utils/constants/Constants';
import { DBSQL } from '../../utils/database/DBSQL';
import { DynValues } from '../../utils/database/DynValues';
import { addProgress } from '../../utils/database/dao/testProgress';
import { openTestCourse } from '../../utils/database/testCourse';
import { LocalParams } from '../../utils/device/LocalParams';
import { replaceStrings } from '../../utils/localization/STR';
import { CachedVariable } from '../../utils/variables/CachedVariable';
import { AppView } from '../shell/AppView';
import { View } from '../shell/View';
import { IndexView } from './IndexView';

const DAY_SECONDS = 86_400;
const cards = Array.from({ length: 70 }, () => ({}));

// biome-ignore lint/performance/useDomNodeTextContent: paragraphs are to stay apart
const text = (selector: string) => document.querySelector<HTMLElement>(selector)?.innerText.replace(/\s+/g, ' ').trim();
const tiles = () => [...document.querySelectorAll('.weekly-stats b')].map((value) => value.textContent.trim());

/** The learner knows so many cards, with so many of them to review. */
async function openCourse(known: number, toReview: number) {
  await openTestCourse({ cards });
  CachedVariable.clearAllAndReset();
  await CachedVariable.init();
  const ids = Array.from({ length: known }, (_, i) => i + 1);
  const now = Date.now() / 1000;
  await addProgress(ids.slice(0, toReview), { due: now - 1 });
  await addProgress(ids.slice(toReview), { due: now + 9 * DAY_SECONDS, interval: 30 });
  ZORV.course.open();
  await DynValues.refreshValues();
}

async function openHome() {
  document.body.innerHTML = '<header><div id="defaultHeader"></div></header><section id="index" class="panel active"></section>';
  document.body.insertAdjacentHTML('beforeend', '<div id="modalContainer" hidden></div>');
  const home = new IndexView({});
  AppView.show(home);
  await vi.waitFor(() => expect(home.figures).toBeDefined());
}

class OtherScreen extends View {
  prepare(): void {}
}

beforeEach(() => replaceStrings(strings));
afterEach(() => {
  vi.useRealTimers();
  AppView.currentView?.close();
});

it.each([
  // known, to review → message, next step
  [0, 0, 'Welcome to your Spanish course! Tap Learn to discover your first flashcards.', '#learn/stack'],
  [3, 0, '¡Hola otra vez! Congratulations, you know 3 flashcards! Nothing to review right now.', '#learn/stack'],
  [60, 49, '¡Hola otra vez! Congratulations, you know 60 flashcards! Ready for review: 49', '#learn/review'],
  [70, 50, '¡Hola otra vez! You have 50 flashcards to review.', '#learn/review'],
  [70, 60, '¡Hola otra vez! You have 50+ flashcards to review.', '#learn/review'],
])('with %i cards known and %i to review, home says what to do next', async (known, toReview, message, next) => {
  await openCourse(known, toReview);
  await openHome();
  expect(text('.message-content')).toContain(message);
  expect(document.querySelector('.btn-main')!.getAttribute('href')).toBe(next);
  expect(tiles()).toEqual([`${known}`, `${known - toReview}`, '0']);
  expect(text('#pageTitle')).toBe('Spanish');
});

it('names the cards that are left when the learner has reviewed as many as a sitting offers', async () => {
  await openCourse(20, 13);
  LocalParams.setParam(CONST.PARAM_MAX_CARDS_TO_REVIEW_PER_SESSION_CONFIGURED, 1);
  onTestFinished(async () => {
    LocalParams.removeParam(CONST.PARAM_MAX_CARDS_TO_REVIEW_PER_SESSION_CONFIGURED);
    await DynValues.resetReviewLimit();
  });
  await DynValues.resetReviewLimit();
  await DynValues.reviewCard();
  await openHome();
  expect(text('.message-content')).toMatch(/already reviewed a lot. Left for later: 12$/);
  expect(document.querySelector('.btn-main')!.getAttribute('href')).toBe('#learn/stack');
});

it('waits for the database, and follows the learner from then on', async () => {
  ZORV.course.close();
  DynValues.invalidateNumberOfCardsKnown();
  const opened = openHome();
  expect([text('#pageTitle'), text('.message-content'), ...tiles()]).toEqual(['KavaTrilo', strings.Loading, '?', '?', '?']);
  await openCourse(2, 1);
  await opened;
  expect(tiles()).toEqual(['2', '1', '0']);

  await addProgress([3], { due: 0 });
  await CachedVariable.set('lastCompletedDailyStreak', Date.now());
  await DynValues.refreshValues();
  await vi.waitFor(() => expect(text('.nbCardToReview')).toBe('2'));
  expect(tiles()).toEqual(['3', '1', '0']);
  expect(document.querySelector('.flashcards-streak .visible_class')).not.toBeNull();
});

it('follows the links of the course by their class', async () => {
  await openCourse(3, 0);
  await openHome();
  const goTo = vi.fn();
  ZORV.once('gotoURL', goTo);
  document.querySelector<HTMLElement>('.home-goto-handsfree')!.click();
  expect(goTo).toHaveBeenCalledWith('road');
});

it('says that it cannot count, and counts anew when asked to', async () => {
  await openCourse(3, 1);
  await openHome();
  const { database } = DBSQL;
  DBSQL.database = undefined;
  await DynValues.refreshValues();
  await vi.waitFor(() => expect(text('.message-content')).toContain(strings.thereIsAPb));
  DBSQL.database = database;
  document.querySelector<HTMLElement>('.btn-main')!.click();
  await vi.waitFor(() => expect(tiles()).toEqual(['3', '2', '0']));
});

it('reminds of an account, and notes on the device that it did', async () => {
  await openCourse(30, 0);
  await openHome();
  const goTo = vi.fn();
  ZORV.once('gotoURL', goTo);
  ZORV.trigger('sync_reminder');
  await vi.waitFor(() => expect(text('#modalContainer')).toContain(strings.syncReminderTitle));
  document.querySelector<HTMLElement>('.btn-ok')!.click();
  await vi.waitFor(() => expect(goTo).toHaveBeenCalledWith('accountSetup/link'));
  expect(LocalParams.getParam('sync_reminder')).toBe(true);
});

it('shows what came due while the app was in the background', async () => {
  await openCourse(3, 0);
  await openHome();
  vi.useFakeTimers({ now: Date.now() + 10 * DAY_SECONDS * 1000, toFake: ['Date'] });
  ZORV.trigger('app-resumed');
  await vi.waitFor(() => expect(text('.nbCardToReview')).toBe('3'));
});

it('follows the day while it is in view, also when the device has slept over midnight, and looks at no clock elsewhere', async () => {
  vi.useFakeTimers({ now: new Date(2026, 5, 1, 23, 50), toFake: ['Date', 'setInterval', 'clearInterval'] });
  await openCourse(3, 0);
  await DBSQL.run("INSERT INTO stat (date, name, value) VALUES (?, 'nbCardKnown', '3')", [Date.now()]);
  await openHome();
  expect(tiles()[2]).toBe('1');
  // Timers stand still meanwhile.
  vi.setSystemTime(new Date(2026, 5, 11, 7, 10));
  vi.advanceTimersByTime(60_000);
  await vi.waitFor(() => expect([text('.nbCardToReview'), tiles()[2]]).toEqual(['3', '0']));

  ZORV.trigger('app-paused');
  expect(vi.getTimerCount()).toBe(0);
  ZORV.trigger('app-resumed');
  expect(vi.getTimerCount()).toBe(1);
  AppView.show(new OtherScreen({}, 'defaultHeader'));
  expect(vi.getTimerCount()).toBe(0);
});
