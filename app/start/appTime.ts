import { clock } from '../platform/clock';
import { isNotKept } from '../platform/sql/DatabaseError';
import { Util } from '../utils/base/Util';
import { CONST } from '../utils/constants/Constants';
import { DBDAOStats } from '../utils/database/DBDAOStats';
import { LocalParams } from '../utils/device/LocalParams';
import { SoundSynthesis } from '../utils/sound/SoundSynthesis';
import { CachedVariable } from '../utils/variables/CachedVariable';

// Time in the app is measured in periods in the foreground. The system may stop the app right after the end of one,
// so its seconds go to the device's storage at once, and from there to the database when the next one starts.

/** Names both a variable and the device's key for what has not been added to it yet. */
const TOTAL = CONST.TOTAL_APP_TIME_VARIABLE;
const PERIOD_START = CONST.LATEST_APP_RUNTIME_VARIABLE;
const HANDS_FREE_START = CONST.TRIGGER_EVENTS.EVENT_HANDS_FREE_STARTED;

let isRunning = false;
let playingHandsFree = false;

const localNumber = (key: string) => Number(LocalParams.getParam(key)) || 0;
const addLocally = (key: string, amount: number) => LocalParams.setParam(key, localNumber(key) + amount);
const addToVariable = (name: string, amount: number) => CachedVariable.set(name, (Number(CachedVariable.get(name)) || 0) + amount);

/** Year and month are those of Greenwich and the day is the local one: devices hold keys of this form. */
export const dayKey = (date = new Date(clock.now())): string =>
  [CONST.TOTAL_DAILY_APP_TIME_VARIABLE, date.getUTCFullYear(), date.getUTCMonth() + 1, date.getDate()].join('_');

export const isPlayingHandsFree = (): boolean => playingHandsFree;

export function listenForHandsFreeMode(): void {
  SoundSynthesis.on('hands-free-started', () => (playingHandsFree = true));
  SoundSynthesis.on('hands-free-paused', () => (playingHandsFree = false));
}

export const trackNumberAppUsages = (): Promise<void> => addToVariable(CONST.TOTAL_APP_USAGES_VARIABLE, 1);

/** What a running period has had so far is dropped. */
export function restartPeriod(): void {
  isRunning = true;
  LocalParams.setParam(PERIOD_START, clock.now());
}

/** A running period goes on. */
export function startPeriod(): void {
  if (!isRunning) restartPeriod();
}

/** For a period that cannot have been longer: the rest is a computer's sleep, or a change of its clock. */
export function limitPeriod(longestSeconds: number): void {
  const longestMs = longestSeconds * 1000;
  if (Math.abs(clock.now() - getPreviousLastRunTime()) > longestMs) LocalParams.setParam(PERIOD_START, clock.now() - longestMs);
}

/** A period ends once: an unload after a pause adds nothing. */
export function endPeriod(): void {
  if (!isRunning) return;
  isRunning = false;
  performExitCalculations(clock.now());
  performDailyExitCalculations();
}

const getPreviousLastRunTime = (): number => localNumber(PERIOD_START) || clock.now();

function performExitCalculations(leftMs: number): void {
  addLocally(TOTAL, Math.abs(leftMs - getPreviousLastRunTime()) / 1000);
}

/** A period that crosses midnight counts for the day on which it ends. */
function performDailyExitCalculations(): void {
  const [start, now] = [new Date(getPreviousLastRunTime()), new Date(clock.now())];
  if (playingHandsFree) LocalParams.setParam(HANDS_FREE_START, now.getTime());
  const seconds = Util.getSecondsBetween(start, now);
  if (Util.getDaysBetweenDates(now, start) === 0) addLocally(dayKey(now), seconds);
  else LocalParams.setParam(dayKey(now), seconds);
}

/** What yesterday has left over goes into today's row too. */
export async function updateDailyAppTimeOnResume(): Promise<void> {
  const yesterday = new Date(clock.now());
  yesterday.setDate(yesterday.getDate() - 1);
  addLocally(dayKey(), takeHandsFreeSeconds());
  if (localNumber(dayKey(yesterday)) > 0) await move(dayKey(yesterday), DBDAOStats.getOrSetDailyAppUsageStat);
  await move(dayKey(), DBDAOStats.getOrSetDailyAppUsageStat);
}

export async function updateAppTimeOnResume(): Promise<void> {
  const moved = move(TOTAL, (seconds) => addToVariable(TOTAL, seconds));
  LocalParams.setParam(TOTAL, 0);
  await moved;
}

/** Listening with the phone locked counts in whole minutes, unless it went on for so long that nobody can have listened. */
function takeHandsFreeSeconds(): number {
  const startMs = localNumber(HANDS_FREE_START);
  if (!startMs) return 0;
  LocalParams.setParam(HANDS_FREE_START, 0);
  const minutes = Math.trunc((clock.now() - startMs) / 60_000);
  return playingHandsFree && minutes > 0 && minutes <= CONST.MAX_HANDS_FREE_BACKGROUND_ACCOUNTABLE_TIME ? minutes * 60 : 0;
}

/** The seconds are taken before the write, or a quick second resume would find them again. A write that fails gives them back. */
async function move(key: string, write: (seconds: number) => Promise<void>): Promise<void> {
  const seconds = localNumber(key);
  LocalParams.removeParam(key);
  try {
    await write(seconds);
  } catch (error) {
    // What only the browser did not keep stands in the open database, and is tried again from there.
    if (isNotKept(error)) return;
    addLocally(key, seconds);
    throw error;
  }
}
