import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { addProgress } from '../database/dao/testProgress';
import { openTestCourse } from '../database/testCourse';
import { DynSTR } from '../placeholders/DynSTR';
import { DBSync } from '../sync/DBSync';
import { report } from '../sync/SyncReport';
import { CachedVariable } from '../variables/CachedVariable';
import { AccountManager } from './AccountManager';

let log: string[];

beforeEach(async () => {
  log = [];
  DBSync.exchange = async () => {
    log.push('sync');
    return report('synced');
  };
  await signIn('', '');
});
afterEach(() => {
  vi.unstubAllGlobals();
  AccountManager.askForAccount = undefined;
});

async function signIn(email: string, password: string): Promise<void> {
  CachedVariable.clearCacheAndSetForName('userEmail', email);
  await DynSTR.set_UserPassword(password);
}

/** What the learner does on the account page. */
const provideAccountPage = (signsIn: boolean) => {
  AccountManager.askForAccount = async (canSkip) => {
    log.push(`ask, can skip: ${canSkip}`);
    if (signsIn) await signIn('a@example.com', 'secret');
    return signsIn;
  };
};

async function learn(cardCount: number): Promise<void> {
  await openTestCourse({ cards: Array(cardCount).fill({}) });
  DBSync.init(false);
  await addProgress(Array.from({ length: cardCount }, (_, i) => i + 1));
}

it.each([
  // known cards, e-mail, password, signs in when asked
  [60, 'a@example.com', 'secret', false, ['sync']],
  [60, 'a@example.com', '', true, ['ask, can skip: true', 'sync']],
  [60, 'no address', 'secret', false, ['ask, can skip: true']],
  [59, '', '', true, []],
])('ends a session with %i known cards, account "%s" "%s", signs in: %s', async (known, email, password, signsIn, steps) => {
  await learn(known);
  await signIn(email, password);
  provideAccountPage(signsIn);
  await AccountManager.syncWithAccount(true);
  expect(log).toEqual(steps);
});

it('asks beginners too when they want something that needs an account', async () => {
  await learn(1);
  provideAccountPage(true);
  expect(await AccountManager.doWithAccount()).toBe(true);
  expect(log).toEqual(['ask, can skip: false']);
});

it('lets the learner pass offline', async () => {
  vi.stubGlobal('navigator', { onLine: false });
  provideAccountPage(true);
  await AccountManager.syncWithAccount();
  expect([await AccountManager.doWithAccount(), log]).toEqual([true, []]);
});

it('lets the learner pass while there is no account page', async () => {
  await learn(60);
  await AccountManager.syncWithAccount();
  expect([await AccountManager.doWithAccount(), log]).toEqual([false, []]);
});
