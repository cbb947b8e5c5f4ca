import { logFormat } from '../../app/utils/sync/log/logFormat';
import type { Run } from '../store/Store';
import type { Scope } from '../sync/syncedRows';

const { SLOT_PREFIX } = logFormat;

const SELECT = `SELECT name, value FROM synced_rows
  WHERE uid = ? AND course = ? AND table_name = 'variable' AND (name = 'logCount' OR name LIKE '${SLOT_PREFIX}%')`;

/** The entries of a learner's diagnostic log that have been synced, decoded, the oldest first. */
export async function readLog(run: Run, { uid, course }: Scope) {
  const variables = await run<{ name: string; value: string }>(SELECT, [uid, course]);
  const count = Number(variables.find(({ name }) => name === 'logCount')?.value) || 0;
  const entries = variables.flatMap(({ name, value }) => {
    const entry = logFormat.readEntry(value);
    return entry ? { ...entry, slot: Number(name.slice(SLOT_PREFIX.length)) } : [];
  });
  // Within one millisecond the ring tells the order.
  const size = entries.reduce((most, { slot }) => Math.max(most, slot + 1), 1);
  const age = (slot: number) => (count - slot + size) % size;
  return entries.sort((one, other) => one.timeMs - other.timeMs || age(other.slot) - age(one.slot));
}
