import type { Run } from '../../platform/sql/SqlEngine';
import type { Outgoing } from '../database/sync/readOutgoing';
import type { WireRequest } from '../database/sync/wire';
import { postRows } from './postRows';
import type { SyncRequest, SyncSetup } from './TableSync';

type LastSync = {
  setup: SyncSetup;
  sender: SyncRequest;
  description: Pick<WireRequest, 'info' | 'course' | 'opening' | 'serverAhead'>;
  read: (run: Run) => Promise<Outgoing>;
};

let lastSync: LastSync | undefined;

/** Who leaves has no time to ask for the server's clock, so the last sync leaves what it knew. */
export function noteSync(sync: LastSync): void {
  lastSync = sync;
}

/** What is done after a log-out must not go into the account that was left. */
export function forgetLastSync(): void {
  lastSync = undefined;
}

/** Posts what has changed since the last sync, in one request. Nobody hears its answer. With `keepalive`, see `postRows`. */
export async function sendRest({ keepalive = false } = {}): Promise<void> {
  if (!lastSync) return;
  const { setup, sender, description, read } = lastSync;
  const { rows, cursor } = await setup.database.transaction(read);
  const changed = rows.filter(({ mark }) => mark !== null);
  const request: WireRequest = { ...description, cursor, previousCursor: null, marker: -1, earlier: [], rows: changed };
  if (changed.length) await postRows(setup.url, sender.credentials, request, { keepalive });
}
