import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { DBSQL } from '../database/DBSQL';
import { openTestCourse } from '../database/testCourse';
import { DBSync } from '../sync/DBSync';
import { report, type SyncOutcome } from '../sync/SyncReport';
import { CachedVariable } from '../variables/CachedVariable';
import { Session } from './Session';

/** The server's answers to come, in the order of the requests. */
let requests: { answer(outcome: SyncOutcome): void; fail(error: Error): void }[];
let events: string[];

beforeEach(async () => {
  await openTestCourse();
  DBSync.init(false);
  CachedVariable.clearCacheAndSetForName('userEmail', 'ann@example.org');
  vi.useFakeTimers();
  requests = [];
  events = [];
  DBSync.exchange = () => new Promise<SyncOutcome>((answer, fail) => requests.push({ answer, fail })).then(report);
  DBSync.on('startSync', () => events.push('start'));
  DBSync.on('endSync', (outcome) => events.push(outcome));
});
afterEach(() => {
  vi.useRealTimers();
  CachedVariable.clearCacheAndSetForName('userEmail', '');
  DBSync.off();
});

it('has nothing to sync without an account', async () => {
  CachedVariable.clearCacheAndSetForName('userEmail', '');
  expect(await Session.saveSessionData(true)).toBe('noAccount');
  expect(events).toEqual([]);
});

it('tells every end of a sync, and never takes a failure for a success', async () => {
  const saves = [Session.saveSessionData(), Session.saveSessionData()];
  requests[0]!.fail(new Error('500'));
  expect(await Promise.all(saves)).toEqual(['failed', 'alreadySyncing']);
  const next = Session.saveSessionData();
  requests[1]!.answer('synced');
  expect(await next).toBe('synced');
  expect(events).toEqual(['start', 'failed', 'start', 'synced']);
});

it('gives up a sync without an answer after 35 seconds', async () => {
  const save = Session.saveSessionData();
  await vi.advanceTimersByTimeAsync(34_999);
  expect(DBSync.syncing).toBe(true);
  await vi.advanceTimersByTimeAsync(1);
  expect([await save, DBSync.syncing]).toEqual(['failed', false]);
  const next = Session.saveSessionData();
  requests[1]!.answer('synced');
  expect(await next).toBe('synced');
});

it('sends what was changed during a sync with one more sync, even after a failure', async () => {
  void DBSync.syncNow();
  const forced = [Session.saveSessionData(true), Session.saveSessionData(true)];
  expect(requests).toHaveLength(1);
  requests[0]!.fail(new Error('offline'));
  await vi.advanceTimersByTimeAsync(0);
  expect(requests).toHaveLength(2);
  requests[1]!.answer('synced');
  expect(await Promise.all(forced)).toEqual(['synced', 'synced']);
});

it('writes each second of thinking time once', async () => {
  const database = DBSQL.database;
  Session.addReviewTime(5);
  DBSQL.database = undefined;
  await expect(Session.saveStatReviewTime()).rejects.toThrow();
  DBSQL.database = database;
  const saves = [Session.saveStatReviewTime(), Session.saveStatReviewTime()];
  Session.addReviewTime(7);
  await Promise.all(saves);
  const value = async () => (await DBSQL.select("SELECT value FROM stat WHERE name = 'reviewThinkingTime'"))[0]?.value;
  expect(await value()).toBe('5');
  await Session.saveStatReviewTime();
  expect(await value()).toBe('12');
});
