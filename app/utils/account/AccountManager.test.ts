/*
 * Plays visits to the account screen against AccountManager and compares its answer and the steps
 * it took. The real screen is replaced by a handler of "gotoURL", which logs the route and at once
 * triggers what a learner would cause there. Opened forms and syncs share one log, so their order
 * is checked too. Each test starts signed out and with an empty log.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { UI } from '../base/UI';
import { ZORV } from '../base/ZORV';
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
  // Stands in for the exchange with the server, so that a sync shows only as a step in the log.
  DBSync.exchange = async () => {
    log.push('sync');
    return report('synced');
  };
  await signIn('', '');
});
afterEach(() => {
  vi.unstubAllGlobals();
  // Otherwise the handler of one test would log and play its visit in the next one as well.
  ZORV.off('gotoURL');
});

async function signIn(email: string, password: string): Promise<void> {
  CachedVariable.clearCacheAndSetForName('userEmail', email);
  await DynSTR.set_UserPassword(password);
}

const goTo = (...routes: string[]) => {
  for (const route of routes) UI.trigger('route', route);
};

/** What the learner can do on the account screen. */
const visits = {
  'signs in': () => ZORV.trigger('finished'),
  'signs in on an iPhone': () => ZORV.trigger('finished', { just_navigate: true }),
  skips: () => ZORV.trigger('skip'),
  'looks around, then signs in': () => {
    // Moving on to a page and back to the form must not end the wait: the sign-in after it still
    // counts.
    goTo('accountSetup/new/canSkip', 'page/812662', 'accountSetup/new/canSkip');
    ZORV.trigger('finished');
  },
  'leaves, and signs in later': () => {
    // By the time of this sign-in the wait has ended as "left", so no sync follows.
    goTo('page/1', 'accountSetup/link');
    ZORV.trigger('finished');
  },
};

const onAccountScreen = (visit: keyof typeof visits) =>
  ZORV.on('gotoURL', (route) => {
    log.push(`${route}`);
    visits[visit]();
  });

async function learn(cardCount: number): Promise<void> {
  await openTestCourse({ cards: Array(cardCount).fill({}) });
  DBSync.init(false);
  await addProgress(Array.from({ length: cardCount }, (_, i) => i + 1));
}

const FORM = 'accountSetup/link/canSkip';

// 59 and 60 known cards lie on either side of the beginners' limit: with 59 and no account no form
// opens and the session goes on. In the first row the account is complete, so the visit is never
// played. After the iPhone's sign-in the session goes on without a sync from here.
it.each<[number, string, string, keyof typeof visits, string[], boolean]>([
  // known cards, e-mail, password, on the account screen → steps, the results follow
  [60, 'a@example.com', 'secret', 'skips', ['sync'], true],
  [60, 'a@example.com', '', 'signs in', [FORM, 'sync'], true],
  [60, 'a@example.com', '', 'signs in on an iPhone', [FORM], true],
  [60, 'a@example.com', '', 'looks around, then signs in', [FORM, 'sync'], true],
  [60, 'a@example.com', '', 'leaves, and signs in later', [FORM], false],
  [60, 'no address', 'secret', 'skips', [FORM], true],
  [59, '', '', 'signs in', [], true],
])('ends a session with %i known cards, account "%s" "%s", when the learner %s', async (known, email, password, visit, steps, goesOn) => {
  await learn(known);
  await signIn(email, password);
  onAccountScreen(visit);
  expect([await AccountManager.syncWithAccount(true), log]).toEqual([goesOn, steps]);
});

// Without onlyAfterAWhile the number of known cards is not looked at, and without canSkip the
// route has no such ending.
it('asks beginners too when they want something that needs an account', async () => {
  await learn(1);
  onAccountScreen('signs in');
  expect([await AccountManager.doWithAccount(), log]).toEqual(['signedIn', ['accountSetup/link']]);
});

// There is no account here, yet the log stays empty: neither a form nor a sync is tried.
it('lets the learner pass offline', async () => {
  vi.stubGlobal('navigator', { onLine: false });
  onAccountScreen('signs in');
  expect([await AccountManager.syncWithAccount(), await AccountManager.doWithAccount(), log]).toEqual([true, 'ready', []]);
});

// The second call settles the first as "left", so "finished" reaches the second wait only.
it('ends a wait when another begins', async () => {
  const waits = [AccountManager.askForAccount(), AccountManager.askForAccount()];
  ZORV.trigger('finished');
  expect(await Promise.all(waits)).toEqual(['left', 'signedIn']);
});
