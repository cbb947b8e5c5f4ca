import { clock } from '../app/platform/clock';
import type { Statement } from '../app/platform/sql/SqlEngine';
import { CONST } from '../app/utils/constants/Constants';
import { DBSQL } from '../app/utils/database/DBSQL';
import { SQL_EXCLUDE_BONUS } from '../app/utils/database/dao/filters';
import { addProgress } from '../app/utils/database/dao/testProgress';
import { openCourse } from '../app/utils/database/opening/openCourse';
import { Device } from '../app/utils/device/Device';
import { LocalParams } from '../app/utils/device/LocalParams';
import { Localization } from '../app/utils/localization/Localization';
import { set_AuthMethod, set_UserEmail, set_UserPassword } from '../app/utils/placeholders/dynstr/account';
import { CachedVariable } from '../app/utils/variables/CachedVariable';
import { VariableScope } from '../app/utils/variables/VariableScope';

export type Progress = {
  /** So many of the course's easiest words are under review. */
  known: number;
  /** So many of those are due; the others will be in a week. */
  due?: number;
  /** So many of the others are in long-term memory. */
  mature?: number;
  /** On so many days in a row the learner has studied, the last of them yesterday. One, unless given. */
  days?: number;
  /** Of the course, by name. */
  variables?: Record<string, string>;
};

export type SignedIn = { email: string; token: string };

const INTERVAL_DAYS = 8;
const MATURE_INTERVAL_DAYS = 30;

/** Runs in a page of the device before the app does, and stores by the app's own database. */
export async function storeProgress(progress?: Progress, signedIn?: SignedIn): Promise<void> {
  await Device.init();
  LocalParams.init();
  await Localization.init();
  DBSQL.database = await openCourse();
  if (progress) await addHistory(progress);
  if (signedIn) await signIn(signedIn);
  await DBSQL.database.close();
}

async function addHistory({ known, due = 0, mature = 0, days = 1, variables = {} }: Progress): Promise<void> {
  await addCards(known, due, mature, days);
  await addDays(known, mature, days);
  await passFirstTimes();
  for (const [name, value] of Object.entries(variables)) await CachedVariable.set(name, value);
}

async function signIn({ email, token }: SignedIn): Promise<void> {
  await CachedVariable.loadAll();
  await set_UserEmail(email);
  await set_UserPassword(token);
  set_AuthMethod('');
}

/** What the app asks or explains once in a learner's life lies behind this one. */
async function passFirstTimes(): Promise<void> {
  await CachedVariable.loadAll();
  await CachedVariable.set(CONST.VARIABLE.FIRST_EVALUATION, false, VariableScope.USER_SCOPE);
  LocalParams.setParam(CONST.TRIGGER_EVENTS.SYNC_REMINDER, true);
}

/** The same time of day, so many calendar days back. */
function daysAgo(days: number): number {
  const date = new Date(clock.now());
  return date.setDate(date.getDate() - days);
}

async function addCards(known: number, due: number, mature: number, days: number): Promise<void> {
  const words = `SELECT id FROM card WHERE ifnull(typeCard, '') = '' AND level >= 0 AND ${SQL_EXCLUDE_BONUS} ORDER BY level, id LIMIT ?`;
  const ids = (await DBSQL.select<{ id: number }>(words, [known])).map(({ id }) => id);
  if (ids.length < known || due + mature > known) throw new Error(`No learner of this course knows ${known} words with ${due} due.`);
  const answered = { firstViewTime: daysAgo(days) / 1000, interval: INTERVAL_DAYS, reponseNb: 1, successiveRep: 1, nbOK: 1 };
  await addProgress(ids.slice(0, due), { ...answered, due: daysAgo(1) / 1000 });
  const waiting = { ...answered, due: daysAgo(1 - INTERVAL_DAYS) / 1000 };
  await addProgress(ids.slice(due, due + mature), { ...waiting, interval: MATURE_INTERVAL_DAYS });
  await addProgress(ids.slice(due + mature), waiting);
}

/** The known cards grow evenly; each day has ten reviews and five minutes. */
function addDays(known: number, mature: number, days: number) {
  const { STAT_NUM_CARDS_KNOWN, STAT_NUM_CARDS_MEMORIZED, STAT_NUM_CARDS_REVIEWED, STAT_DAILY_APP_TIME_SPENT } = CONST.NAMED_STATS;
  const rowsOfDay = (day: number) =>
    Object.entries({
      [STAT_NUM_CARDS_KNOWN]: Math.ceil((known * (day + 1)) / days),
      [STAT_NUM_CARDS_MEMORIZED]: Math.floor((mature * (day + 1)) / days),
      [STAT_NUM_CARDS_REVIEWED]: 10,
      [STAT_DAILY_APP_TIME_SPENT]: 300,
    }).map(
      ([name, value]): Statement => ['INSERT INTO stat (date, name, value) VALUES (?, ?, ?)', [daysAgo(days - day), name, `${value}`]],
    );
  return DBSQL.batch([
    // A new database starts with figures of 0 for today.
    ['DELETE FROM stat'],
    ...Array.from({ length: days }, (_, day) => rowsOfDay(day)).flat(),
    ["UPDATE variable SET value = ? WHERE name = 'FirstRunTime'", [`${daysAgo(days)}`]],
    ["UPDATE variable SET value = ? WHERE name = 'lastReviewDate'", [`${daysAgo(1)}`]],
  ]);
}
