import { afterEach, expect, it } from 'vitest';
import { ZORV } from '../utils/base/ZORV';
import { DBSQL } from '../utils/database/DBSQL';
import { addProgress } from '../utils/database/dao/testProgress';
import { openTestCourse, type TestCourse } from '../utils/database/testCourse';
import { DynSTR } from '../utils/placeholders/DynSTR';
import { DBSync, type SyncOutcome } from '../utils/sync/DBSync';
import { CachedVariable } from '../utils/variables/CachedVariable';
import { leadToWizard } from './leadToWizard';

const opened: unknown[] = [];
ZORV.on('gotoURL', (route) => opened.push(route));
ZORV.course.open();

async function open(localized?: TestCourse['localized']): Promise<void> {
  opened.length = 0;
  await openTestCourse({ cards: [{}], localized });
  CachedVariable.clearAllAndReset();
  await CachedVariable.init();
}

async function endSync(outcome: SyncOutcome): Promise<void> {
  DBSync.trigger('endSync', outcome);
  await DBSQL.whenSettled();
}

afterEach(async () => {
  await DynSTR.set_UserPassword('');
  localStorage.clear();
});

it.each([
  [[], ['startwizard/after/0']],
  [[1], []],
])('only a sync that succeeded tells a newcomer: it brought the cards %j', async (cards, routes) => {
  await open();
  await leadToWizard();
  await endSync('failed');
  expect(opened).toEqual([]);
  await addProgress(cards, { due: 1 });
  await leadToWizard();
  await endSync('synced');
  await endSync('synced');
  expect(opened).toEqual(routes);
});

it.each([
  // password, must be verified → led to the account step
  ['', false, true],
  ['secret', false, false],
  ['secret', true, true],
])("a client's edition with the password %j (verification: %s) asks for the account: %s", async (password, isMandatory, isLed) => {
  await open({ B2B: true, VALID_EMAIL_DOMAINS: ['firm.example'], IS_EMAIL_VERIFICATION_MANDATORY: isMandatory });
  await CachedVariable.set('wizard-shown', true);
  await DynSTR.set_UserEmail('ana@firm.example');
  await DynSTR.set_UserPassword(password);
  await leadToWizard();
  expect(opened).toEqual(isLed ? ['startwizard/after/59'] : []);
});
