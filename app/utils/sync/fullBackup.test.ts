import { beforeAll, expect, it, vi } from 'vitest';
import { testAccount } from '../../../server/accounts/testAccount';
import { forgetAccount } from '../account/forgetAccount';
import { storeAccount } from '../account/storeAccount';
import { ZORV } from '../base/ZORV';
import { DBDAOStats } from '../database/DBDAOStats';
import { DBSQL } from '../database/DBSQL';
import { addProgress } from '../database/dao/testProgress';
import { STR } from '../localization/STR';
import { backupReminder } from './backupReminder';
import { DBSync } from './DBSync';
import { performFullBackupReminder } from './fullBackup';
import type { SyncReport } from './SyncReport';
import { openSignedIn, PASSWORD } from './testSync';

const HOUR_MS = 3_600_000;

beforeAll(() => backupReminder.init(() => performFullBackupReminder(DBSync)));

/** The device and the server differ, and neither knows in which rows. */
const forgetMarks = () => DBSQL.run("DELETE FROM touched WHERE name = 'card_stat'");

async function openWithUnsent(rows: number) {
  const device = await openSignedIn(rows);
  await DBSync.syncNow();
  await addProgress(Array.from({ length: rows }, (_, i) => i + 1));
  await forgetMarks();
  return device;
}

/** Lets the follow-up begin, and waits for its end and for what that brings about. */
async function followUp(): Promise<void> {
  const ended = new Promise((resolve) => DBSync.once('endSync', resolve));
  await vi.advanceTimersByTimeAsync(500);
  await ended;
  await vi.advanceTimersByTimeAsync(0);
}

it('backs up 1000 rows without a question, and tells the caller of both syncs', async () => {
  const device = await openWithUnsent(1000);
  const reports: SyncReport[] = [];
  reports.push(await DBSync.syncNow({ onFollowUp: (report) => reports.push(report) }));
  await followUp();
  expect([reports.map(({ outcome }) => outcome), device.dialogs]).toEqual([['synced', 'synced'], []]);
  expect(await device.elsewhere(DBDAOStats.get_nbCardKnown)).toBe(1000);
});

it('asks above 1000 rows, again two hours after "later", and notes only a backup that was made', async () => {
  const device = await openWithUnsent(1001);
  await DBSync.syncNow();
  (await device.nextDialog()).answer('no');
  await DBSync.syncNow();
  await vi.advanceTimersByTimeAsync(2 * HOUR_MS - 1);
  expect(device.dialogs).toEqual([]);
  await vi.advanceTimersByTimeAsync(1);

  device.underWay = () => Promise.reject(new TypeError('Failed to fetch'));
  (await device.nextDialog()).answer('ok');
  await followUp();
  expect((await device.nextDialog()).message).toContain(STR.syncKoMsg);
  expect(backupReminder.read()).toBeNull();
});

it.each([
  [3, 0],
  [8, 1],
])('%i days after a backup was accepted, a new difference brings %i questions', async (days, questions) => {
  const { dialogs } = await openWithUnsent(1001);
  backupReminder.store({ last_asked: Date.now() - days * 24 * HOUR_MS, reminder_date: -1 });
  const progress = vi.fn();
  await DBSync.syncNow({ progress });
  await vi.advanceTimersByTimeAsync(1000);
  expect(dialogs).toHaveLength(questions);
  // No report would follow a further text, to take its mask away.
  expect(progress).toHaveBeenCalledOnce();
});

it('asks nothing in the background, and again at a resume that comes more than two hours after the reminder was due', async () => {
  const device = await openWithUnsent(1001);
  await DBSync.syncNow();
  (await device.nextDialog()).answer('no');
  const stayAway = async (ms: number) => {
    await vi.advanceTimersByTimeAsync(0);
    ZORV.trigger('app-paused');
    await vi.advanceTimersByTimeAsync(ms);
    ZORV.trigger('app-resumed');
    await vi.dynamicImportSettled();
  };
  await stayAway(4 * HOUR_MS);
  expect(device.dialogs).toEqual([]);
  await stayAway(1);
  (await device.nextDialog()).answer('ok');
  await followUp();
  expect([(await device.nextDialog()).message, device.isMasked]).toEqual([STR.syncSuccessfullMsg, false]);
  expect(backupReminder.read()?.reminder_date).toBe(-1);
  expect(await device.elsewhere(DBDAOStats.get_nbCardKnown)).toBe(1001);
});

it("the sync after a backup that failed brings another device's progress", async () => {
  const device = await openSignedIn(2);
  await DBSync.syncNow();
  await device.elsewhere(() => addProgress([1, 2]));
  device.underWay = () => Promise.reject(new TypeError('Failed to fetch'));
  expect((await DBSync.backupAll()).outcome).toBe('failed');
  device.underWay = undefined;
  expect([(await DBSync.syncNow()).outcome, await DBDAOStats.get_nbCardKnown()]).toEqual(['synced', 2]);
});

it('restores what the device has lost, after the sync that was running by then', async () => {
  const device = await openSignedIn(3);
  await addProgress([1, 2, 3]);
  await DBSync.syncNow();
  await DBSQL.run('DELETE FROM card_stat WHERE card_id > 1');
  await forgetMarks();
  const texts: string[] = [];
  const restored = new Promise((onFollowUp) => void DBSync.syncNow({ onFollowUp, progress: (text) => texts.push(text) }));
  await DBSync.whenFree();

  device.underWay = () => vi.advanceTimersByTimeAsync(500);
  await DBSync.syncNow();
  expect(await restored).toMatchObject({ outcome: 'synced' });
  expect([await DBDAOStats.get_nbCardKnown(), device.dialogs]).toEqual([3, []]);
  expect(texts).toContain(STR.restoreNotice);
  await DBSync.whenFree();
});

it('makes no backup for the next account, although the earlier one was about to get it', async () => {
  const device = await openWithUnsent(2);
  const onFollowUp = vi.fn();
  await DBSync.syncNow({ onFollowUp });
  await forgetAccount();
  await storeAccount({ ...(await testAccount(PASSWORD)), password: PASSWORD });
  device.requests.length = 0;
  await vi.advanceTimersByTimeAsync(500);
  expect([onFollowUp.mock.calls, device.requests]).toEqual([[[{ outcome: 'cancelled', status: 0, message: '' }]], []]);
});

it('lets no further sync follow a restore that has left a difference', async () => {
  await openWithUnsent(2);
  await DBSync.syncNow({ full: 'restore' });
  const started = vi.fn();
  DBSync.once('startSync', started);
  await vi.advanceTimersByTimeAsync(1000);
  expect(started).not.toHaveBeenCalled();
});
