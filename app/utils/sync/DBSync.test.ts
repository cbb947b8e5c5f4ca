import { expect, it, onTestFinished, vi } from 'vitest';
import fr from '../../../course/strings/fr.json';
import { forgetAccount } from '../account/forgetAccount';
import { DBSQL } from '../database/DBSQL';
import { DynValues } from '../database/DynValues';
import { unlockAllBonuses } from '../database/dao/bonuses';
import { addProgress } from '../database/dao/testProgress';
import { syncLimits } from '../database/sync/syncLimits';
import { Session } from '../learning/Session';
import { replaceStrings, STR } from '../localization/STR';
import { DynSTR } from '../placeholders/DynSTR';
import { CachedVariable } from '../variables/CachedVariable';
import { VariableScope } from '../variables/VariableScope';
import { DBSync } from './DBSync';
import { openSignedIn, PASSWORD } from './testSync';

it('exchanges the password for a token, which the next sync uses', async () => {
  const { requests } = await openSignedIn();
  expect(await DBSync.syncNow()).toEqual({ outcome: 'synced', status: 200, message: STR.syncSuccessfullMsg });
  const token = await DynSTR.get_UserPassword();
  expect(token).toMatch(/^token:/);
  expect((await DBSync.syncNow()).outcome).toBe('synced');
  expect(requests.map(({ secret }) => secret)).toEqual([PASSWORD, token, token]);
  expect([CachedVariable.get('alreadySync'), Number(CachedVariable.get('uid')) > 0]).toEqual([true, true]);
});

it('keeps the token of a sync that breaks off after its first answer', async () => {
  const device = await openSignedIn();
  device.underWay = async () => {
    if (device.requests.length > 1) throw new TypeError('Failed to fetch');
  };
  expect((await DBSync.syncNow()).outcome).toBe('failed');
  expect(await DynSTR.get_UserPassword()).toMatch(/^token:/);
});

it('forgets a password that is refused, and keeps the right one while the account is locked', async () => {
  await openSignedIn();
  for (let attempt = 0; attempt < 10; attempt++) {
    await DynSTR.set_UserPassword('wrong');
    expect(await DBSync.syncNow()).toEqual({ outcome: 'failed', status: 401, message: STR.wrongPassword });
    expect(await DynSTR.get_UserPassword()).toBe('');
  }
  await DynSTR.set_UserPassword(PASSWORD);
  expect(await DBSync.syncNow()).toMatchObject({ outcome: 'failed', status: 429, message: expect.stringContaining(STR.syncKoMsg) });
  await vi.advanceTimersByTimeAsync(16 * 60_000);
  expect((await DBSync.syncNow()).outcome).toBe('synced');
});

it.each([
  // sent, what the learner does meanwhile, stored afterwards
  [PASSWORD, () => DynSTR.set_UserPassword(''), ''],
  [PASSWORD, () => DynSTR.set_UserEmail('other@example.org'), PASSWORD],
  ['wrong', () => DynSTR.set_UserPassword(PASSWORD), PASSWORD],
])('the answer to "%s" leaves a sign-in alone that has changed since the request (%#)', async (sent, change, stored) => {
  const device = await openSignedIn();
  await DynSTR.set_UserPassword(sent);
  device.underWay = change;
  await DBSync.syncNow();
  expect(await DynSTR.get_UserPassword()).toBe(stored);
});

it('tells the learner why a sync has failed, in their language, and the server once, with the next sync', async () => {
  const device = await openSignedIn();
  replaceStrings(fr);
  device.underWay = () => Promise.reject(new TypeError('Failed to fetch'));
  expect(await DBSync.syncNow()).toEqual({ outcome: 'failed', status: 0, message: `${fr.syncKoMsg}\n("Pas de connexion")` });
  device.underWay = undefined;
  await DBSync.syncNow();
  await DBSync.syncNow();
  expect(device.requests.slice(1).map(({ body }) => body.includes('errCode'))).toEqual([true, true, false]);
});

it('gives no sync up that goes on in several requests, however long they take together', async () => {
  const device = await openSignedIn();
  const { REQUEST_LENGTH } = syncLimits;
  Object.assign(syncLimits, { REQUEST_LENGTH: 1 });
  onTestFinished(() => void Object.assign(syncLimits, { REQUEST_LENGTH }));
  await addProgress([1, 2, 3]);
  device.underWay = () => vi.advanceTimersByTimeAsync(20_000);
  expect((await DBSync.syncNow()).outcome).toBe('synced');
  expect(device.requests.length).toBeGreaterThan(3);
});

it('has cards, counts and variables follow what another device did, by the time that the sync ends', async () => {
  const device = await openSignedIn(2);
  await addProgress([1]);
  await CachedVariable.set('Level', 3);
  await DBSync.syncNow();

  await device.elsewhere(async () => {
    await DBSQL.run('DELETE FROM card_stat WHERE card_id = 1');
    await DBSQL.run("INSERT INTO user_card (id, es, en, category, level) VALUES (90000001, 'gato', 'cat', 100, 1)");
    await addProgress([2, 90000001]);
    await CachedVariable.remove('Level');
    await CachedVariable.set('firstname', 'Ann', VariableScope.USER_SCOPE);
  });
  await DynValues.refreshValues();
  await DBSync.syncNow();
  expect(await DBSQL.select('SELECT original FROM card WHERE card_stat_id ORDER BY id')).toEqual([
    { original: 'es 2' },
    { original: 'gato' },
  ]);
  expect(await DynValues.getNumberOfCardsKnown()).toBe(2);
  expect(['Level', 'firstname'].map(CachedVariable.get)).toEqual([undefined, 'Ann']);
});

it('leaves a bonus open that has no progress', async () => {
  await openSignedIn(1);
  await DBSQL.run("UPDATE card SET tags = 'mem'");
  await unlockAllBonuses();
  await DBSync.syncNow();
  expect(await DBSQL.select('SELECT id FROM card WHERE card_stat_id')).toHaveLength(1);
});

it('lets no running total fall for a row from a device that knew less', async () => {
  const device = await openSignedIn();
  const addTotal = (date: number, value: number) =>
    DBSQL.run("INSERT INTO stat (date, name, value) VALUES (?, 'nbCardKnown', ?)", [date, `${value}`]);
  await addTotal(1000, 12);
  await device.elsewhere(() => addTotal(2000, 9));
  await DBSync.syncNow();
  expect(await DBSQL.select("SELECT value FROM stat WHERE name = 'nbCardKnown' AND date = 2000")).toEqual([{ value: '12' }]);
});

it("an iPhone's first sync waits for the learner when the account's courses are unknown, and a no frees it", async () => {
  const device = await openSignedIn();
  vi.stubGlobal('navigator', { userAgent: 'Mozilla/5.0 (iPhone; CPU iPhone OS 17_4 like Mac OS X)' });
  device.underWay = () => Promise.reject(new TypeError('Failed to fetch'));
  const first = DBSync.syncNow();
  const waiting = Session.saveSessionData(true);
  const question = await device.nextDialog();
  await vi.advanceTimersByTimeAsync(60_000);
  expect(DBSync.syncing).toBe(true);
  question.answer('no');
  expect([(await first).outcome, device.requests]).toEqual([
    'cancelled',
    [expect.objectContaining({ body: expect.stringMatching(/^account=/) })],
  ]);
  const again = await device.nextDialog();
  device.underWay = undefined;
  again.answer('ok');
  expect([await waiting, device.dialogs]).toEqual(['synced', []]);
});

it("an iPhone's first sync asks nothing of a learner who has logged out meanwhile", async () => {
  const device = await openSignedIn();
  vi.stubGlobal('navigator', { userAgent: 'Mozilla/5.0 (iPhone; CPU iPhone OS 17_4 like Mac OS X)' });
  device.underWay = async () => {
    await forgetAccount();
    throw new TypeError('Failed to fetch');
  };
  expect([(await DBSync.syncNow()).outcome, device.dialogs, device.requests.length]).toEqual(['cancelled', [], 1]);
});
