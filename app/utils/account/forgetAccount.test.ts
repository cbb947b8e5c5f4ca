import { expect, it, onTestFinished, vi } from 'vitest';
import { testAccount } from '../../../server/accounts/testAccount';
import { serverStore } from '../../../server/store/serverStore';
import { ZORV } from '../base/ZORV';
import { CONST } from '../constants/Constants';
import { DBDAOStats } from '../database/DBDAOStats';
import { DBSQL } from '../database/DBSQL';
import { addProgress } from '../database/dao/testProgress';
import { LocalParams } from '../device/LocalParams';
import { DynSTR } from '../placeholders/DynSTR';
import { DBSync } from '../sync/DBSync';
import { openSignedIn, PASSWORD } from '../sync/testSync';
import { CachedVariable } from '../variables/CachedVariable';
import { VariableScope } from '../variables/VariableScope';
import { forgetAccount } from './forgetAccount';
import { storeAccount } from './storeAccount';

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

/** Another device gives the person this name. */
const rename = (device: Awaited<ReturnType<typeof openSignedIn>>, name: string) =>
  device.elsewhere(() => CachedVariable.set(LEADERBOARD_NAME, name, VariableScope.USER_SCOPE));

const signInData = async () => [DynSTR.get_UserEmail(), await DynSTR.get_UserPassword()];
const storedNames = () => DBSQL.select('SELECT value FROM user_variable WHERE name = ?', [LEADERBOARD_NAME]);

async function cardsOf(email: string): Promise<string[]> {
  const sql = "SELECT row_key AS card FROM synced_rows JOIN accounts USING (uid) WHERE address = ? AND table_name = 'card_stat' ORDER BY 1";
  return (await serverStore.transaction((run) => run<{ card: string }>(sql, [email]))).map(({ card }) => card);
}

it.each([
  // secret, whether the request arrives, the cards that the account then has
  ['an answer with rows and a token', PASSWORD, true, ['1', '2', '3']],
  ['a refusal', 'wrong', true, ['3']],
  ['a failure', PASSWORD, false, ['3']],
])('a log-out waits for no sync, and %s that comes afterwards does nothing', async (_, secret, arrives, cards) => {
  const device = await openSignedIn(3);
  const email = DynSTR.get_UserEmail();
  await rename(device, 'Ana');
  await device.elsewhere(() => addProgress([3]));
  await DynSTR.set_UserPassword(secret);
  await addProgress([1, 2]);
  const refused = vi.fn();
  onTestFinished(ZORV.on('credentialRefused', refused));
  device.underWay = async () => {
    await forgetAccount();
    if (!arrives) throw new TypeError('Failed to fetch');
  };
  expect(await DBSync.syncNow()).toEqual({ outcome: 'cancelled', status: 0, message: '' });
  expect([await signInData(), CachedVariable.get(LEADERBOARD_NAME), await storedNames()]).toEqual([['', ''], undefined, []]);
  expect([await DBDAOStats.get_nbCardKnown(), refused.mock.calls, await cardsOf(email)]).toEqual([2, [], cards]);
});

it('the account gets what was done up to the log-out, also during a sync', async () => {
  const device = await openSignedIn(2);
  const email = DynSTR.get_UserEmail();
  await DBSync.syncNow();
  await addProgress([1]);
  device.underWay = async () => {
    device.underWay = undefined;
    await addProgress([2]);
    await forgetAccount();
  };
  await DBSync.syncNow();
  await expect.poll(() => cardsOf(email)).toEqual(['1', '2']);
});

/** Does this before the open database gets its so-many-th call from now on. */
function beforeCall(moment: number, act: () => Promise<void>): void {
  const database = DBSQL.database!;
  let calls = 0;
  for (const name of ['run', 'transaction', 'batch'] as const) {
    const ask = database[name] as (...given: unknown[]) => Promise<never>;
    vi.spyOn(database, name).mockImplementation(async (...given: unknown[]) => {
      if (++calls === moment) await act();
      return ask(...given);
    });
  }
}

it('a log-out at any moment of a sync leaves neither the person nor the account behind, and variables as they are stored', async () => {
  const device = await openSignedIn();
  const email = DynSTR.get_UserEmail();
  const outcomes = new Set<string>();
  for (let moment = 1, isOver = false; !isOver; moment++) {
    await logIn(email);
    await rename(device, `Ana ${moment}`);
    await device.elsewhere(() => CachedVariable.set(LEVEL, `${moment}`));
    isOver = true;
    beforeCall(moment, async () => {
      isOver = false;
      await forgetAccount();
    });
    const { outcome } = await DBSync.syncNow();
    vi.restoreAllMocks();
    if (isOver) break;
    outcomes.add(outcome);
    expect([await signInData(), CachedVariable.get(LEADERBOARD_NAME), await storedNames()]).toEqual([['', ''], undefined, []]);
    const [stored] = await DBSQL.select('SELECT value FROM variable WHERE name = ?', [LEVEL]);
    expect(stored?.value).toBe(CachedVariable.get(LEVEL));
  }
  expect([...outcomes]).toEqual(['cancelled', 'synced']);
});

it('who signs in while a sync of the earlier account is under way gets the progress, and nothing of that account', async () => {
  const device = await openSignedIn(3);
  const ben = await testAccount(PASSWORD);
  await device.elsewhere(() => addProgress([3]));
  await addProgress([1, 2]);
  let signedIn: Promise<void> | undefined;
  device.underWay = async () => {
    await forgetAccount();
    signedIn = storeAccount({ email: ben.email, password: PASSWORD });
  };
  await DBSync.syncNow();
  device.underWay = undefined;
  await signedIn;
  expect((await DBSync.syncNow()).outcome).toBe('synced');
  expect(await cardsOf(ben.email)).toEqual(['1', '2']);
});
