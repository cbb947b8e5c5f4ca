import { setImmediate as nextTurn } from 'node:timers/promises';
import { expect, it } from 'vitest';
import { testAccount } from '../../../server/accounts/testAccount';
import { serverStore } from '../../../server/store/serverStore';
import { CONST } from '../constants/Constants';
import { addProgress } from '../database/dao/testProgress';
import { LocalParams } from '../device/LocalParams';
import { DynSTR } from '../placeholders/DynSTR';
import { DBSync } from '../sync/DBSync';
import { openSignedIn, PASSWORD } from '../sync/testSync';
import { CachedVariable } from '../variables/CachedVariable';
import { VariableScope } from '../variables/VariableScope';
import { forgetAccount } from './forgetAccount';

const { PARAM_NEWSLETTER_CONSENT: CONSENT } = CONST;
const { LEADERBOARD_NAME, LEVEL } = CONST.VARIABLE;

async function logIn(email: string): Promise<void> {
  await DynSTR.set_UserEmail(email);
  await DynSTR.set_UserPassword(PASSWORD);
  DBSync.init(false);
  expect((await DBSync.syncNow()).outcome).toBe('synced');
}

it("the next person takes over the progress, and neither the name nor the consent, which the account's owner finds again", async () => {
  await openSignedIn(3);
  const ben = await testAccount(PASSWORD);
  const ana = DynSTR.get_UserEmail();
  const known = () => [LEADERBOARD_NAME, CONSENT, LEVEL].map(CachedVariable.get);
  await addProgress([1, 2]);
  await CachedVariable.set(LEVEL, '3');
  await CachedVariable.set(LEADERBOARD_NAME, 'Ana', VariableScope.USER_SCOPE);
  await CachedVariable.set(CONSENT, true, VariableScope.USER_SCOPE);
  LocalParams.setParam(CONSENT, true);
  await DBSync.syncNow();

  await forgetAccount();
  expect([known(), LocalParams.getParam(CONSENT)]).toEqual([[undefined, undefined, '3'], null]);
  await logIn(ben.email);
  const sql = 'SELECT row_key AS name FROM synced_rows WHERE uid = ? AND row_key IN (?, ?, ?)';
  const synced = await serverStore.transaction((run) => run(sql, [ben.uid, LEADERBOARD_NAME, CONSENT, LEVEL]));
  expect([known(), synced]).toEqual([[undefined, undefined, '3'], [{ name: LEVEL }]]);

  await forgetAccount();
  await logIn(ana);
  expect(known()).toEqual(['Ana', true, '3']);
});

it('a log-out during a sync outlasts its answer, which has the name of the person', async () => {
  const device = await openSignedIn();
  await DBSync.syncNow();
  await device.elsewhere(() => CachedVariable.set(LEADERBOARD_NAME, 'Ana', VariableScope.USER_SCOPE));
  let forgotten: Promise<void> | undefined;
  device.underWay = async () => {
    forgotten ??= forgetAccount();
    for (let turn = 0; turn < 100; turn++) await nextTurn();
  };
  expect((await DBSync.syncNow()).outcome).toBe('synced');
  await forgotten;
  expect(CachedVariable.get(LEADERBOARD_NAME)).toBeUndefined();
});
