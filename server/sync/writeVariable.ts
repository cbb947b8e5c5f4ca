import { clock } from '../../app/platform/clock';
import type { WireRow } from '../../app/utils/database/sync/wire';
import { lockAccount } from '../accounts/accounts';
import type { Run } from '../store/Store';
import { nextStep } from './steps';
import { findRows, placeOf, storeRows } from './syncedRows';
import { isInFuture } from './versions';

/** Sets a variable of a course, or without one of the account. The next sync of each device brings it. */
export async function writeVariable(
  run: Run,
  { uid, course = '' }: { uid: number; course?: string },
  name: string,
  value: string,
): Promise<void> {
  const account = await lockAccount(run, uid);
  if (!account) throw new Error(`There is no account ${uid}`);
  const now = clock.now();
  const variable: WireRow = course
    ? { table: 'variable', key: name, row: { value } }
    : { table: 'user_variable', key: name, row: { value, last_modified_date: now } };
  const found = await findRows(run, { uid, course }, [variable]);
  const stored = found.get(placeOf(variable));
  const before = stored && !isInFuture(stored.version, now) ? stored.version.changedAt : 0;
  const version = { changedAt: Math.max(now, before + 1), answeredAt: 0, answers: 0 };
  const { step } = await nextStep(run, account);
  await storeRows(run, { uid, course }, step, [{ ...variable, version, opening: null }], found);
}
