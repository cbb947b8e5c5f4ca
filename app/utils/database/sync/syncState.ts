import type { Run } from '../../../platform/sql/SqlEngine';
import { type DateMarker, MOST_EARLIER_OPENINGS, type OpeningMark } from './wire';

export type SyncState = {
  /** Names the last step of the account that this database has heard of. */
  cursor: string | null;
  /** Of the account that the cursor belongs to. */
  address: string | null;
  /** No change up to this mark is unsent, so the search for those begins above it. */
  settledMark: number;
  /** When the last sync succeeded, on this device's clock; 0 before the first one. */
  syncedAtMs: number;
  /** The openings that have sent changes since the last answer. */
  unanswered: OpeningMark[];
  /** These two hold for the next sync. */
  marker: DateMarker | null;
  sendsAll: boolean;
};

export const NEVER_SYNCED: SyncState = {
  cursor: null,
  address: null,
  settledMark: 0,
  syncedAtMs: 0,
  unanswered: [],
  marker: null,
  sendsAll: false,
};

export async function readSyncState(run: Run): Promise<SyncState> {
  const { rows } = await run('SELECT name, value FROM sync_state');
  return { ...NEVER_SYNCED, ...Object.fromEntries(rows.map(({ name, value }) => [name, JSON.parse(`${value}`)])) };
}

export async function changeSyncState(run: Run, change: Partial<SyncState>): Promise<void> {
  const rows = Object.entries(change).map(([name, value]) => [name, JSON.stringify(value)]);
  await run(`INSERT OR REPLACE INTO sync_state (name, value) VALUES ${rows.map(() => '(?, ?)')}`, rows.flat());
}

/** Call it before such a request leaves: it may arrive after those of the next opening, which then have to name it. */
export async function noteUnanswered(run: Run, { unanswered }: SyncState, sent: OpeningMark): Promise<void> {
  const others = unanswered.filter(({ opening }) => opening !== sent.opening);
  await changeSyncState(run, { unanswered: [...others, sent].slice(-MOST_EARLIER_OPENINGS) });
}
