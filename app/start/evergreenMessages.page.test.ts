import '../../test/phone';
import { afterEach, beforeEach, expect, it } from 'vitest';
import strings from '../../course/strings/en.json';
import { ZORV } from '../utils/base/ZORV';
import { EVERGREEN_PUSH_MESSAGES, type EvergreenTitle } from '../utils/constants/notifications';
import { DynValues } from '../utils/database/DynValues';
import { addProgress } from '../utils/database/dao/testProgress';
import { openTestCourse } from '../utils/database/testCourse';
import { Localization } from '../utils/localization/Localization';
import { CachedVariable } from '../utils/variables/CachedVariable';
import { Variable } from '../utils/variables/Variable';
import { checkIfShouldShowEverGreenPushNotifications as check } from './evergreenMessages';

const [second, third, fourth] = [2, 3, 4].map((number) => `evergreenPushMsg${number}Title`) as [string, string, string];
const heard: string[] = [];
for (const title of Object.keys(strings)) Localization.on(title as EvergreenTitle, () => heard.push(title));

const setLink = (number: 2 | 3 | 4, link: string | null) => Object.assign(EVERGREEN_PUSH_MESSAGES[`MESSAGE_${number}`], { DEEPLINK: link });

async function openOnDay(day: number, hasLearned: boolean, seenElsewhere: string[] = []): Promise<void> {
  window.phone.become('ios');
  heard.length = 0;
  await openTestCourse({ cards: [{}] });
  CachedVariable.clearAllAndReset();
  await CachedVariable.init();
  if (hasLearned) await addProgress([1], { due: 1 });
  await CachedVariable.set('wizard-shown', true);
  await CachedVariable.set('FirstRunTime', new Date().setDate(new Date().getDate() - day));
  for (const title of seenElsewhere) await CachedVariable.set(title, '1');
  ZORV.course.open();
  await DynValues.refreshValues();
  await Variable.setLocalNotificationsActivated(true);
}

beforeEach(() => {
  for (const number of [2, 3, 4] as const) setLink(number, 'https://link.example');
});
afterEach(() => localStorage.clear());

it.each([
  // day, has learned, seen on another device → the messages of three starts
  [0, false, [], []],
  [9, false, [], ['NoStartToReviewFirstWeekNotif_title_9']],
  [10, false, [], [second, 'NoStartToReviewFirstWeekNotif_title_10']],
  [16, true, [second], ['startToReviewSecondWeeksNotif_title_1']],
  [23, true, [second, 'startToReviewSecondWeeksNotif_title_1'], []],
  // The podcast is not for learners of Spanish.
  [30, false, [second], [third]],
  [45, true, [second, third, fourth], []],
  [60, true, [second, third, fourth], ['startToReviewLastMonthNotif_title_1']],
])('day %i, has learned: %s', async (day, hasLearned, seen, titles) => {
  await openOnDay(day, hasLearned, seen);
  for (let start = 0; start < 3; start++) await check();
  expect(heard).toEqual(titles);
});

it('a message without a link leaves its start to the one of the day, and comes once there is a link', async () => {
  setLink(2, null);
  await openOnDay(10, true);
  await check();
  expect(heard).toEqual(['startToReviewFirstNotif_title_10']);
  setLink(2, 'https://videos.example');
  await check();
  expect(heard.slice(1)).toEqual([second]);
});

it.each([
  ['with reminders off', () => Variable.setLocalNotificationsActivated(false)],
  ['before the start wizard is done', () => CachedVariable.remove('wizard-shown')],
  ["in a client's edition", () => Object.assign(Localization.LOCALIZED, { B2B: true })],
])('none comes or is used up %s', async (_, change) => {
  await openOnDay(10, true);
  await change();
  await check();
  expect([heard, CachedVariable.get(second), localStorage.getItem(second)]).toEqual([[], undefined, null]);
});
