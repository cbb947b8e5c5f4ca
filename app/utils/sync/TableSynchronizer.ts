import type { SqlDatabase } from '../../platform/sql/SqlDatabase';
import { changeSyncState, NEVER_SYNCED, readSyncState, type SyncState } from '../database/sync/syncState';
import { exchange } from './exchange';
import type { SyncInfo, SyncRequest, SyncResult, SyncSetup, TableSync } from './TableSync';

/** A device's side of the sync. */
export class TableSynchronizer implements TableSync {
  log = (_message: string): void => {};
  error = (_message: string): void => {};
  syncInfo?: SyncInfo;
  #setup?: SyncSetup;
  /** As the database had it last, for those who cannot wait. */
  #state = NEVER_SYNCED;

  async initSync(setup: SyncSetup): Promise<void> {
    if (setup.database !== this.#setup?.database) this.#state = NEVER_SYNCED;
    this.#setup = setup;
    this.syncInfo = setup.syncInfo;
    await this.#readState(setup.database);
  }

  async syncNow(request: SyncRequest): Promise<SyncResult> {
    try {
      const setup = { ...this.#configured(), syncInfo: this.syncInfo! };
      // Without its token the device goes on by password, which is no reason to throw the answer away.
      const keepToken = async (token: string) => request.keepToken?.(token).catch((error) => this.error(`Sync: no token kept, ${error}`));
      const result = await exchange(setup, { ...request, keepToken });
      // The database may have been closed since, which takes nothing away from the sync.
      await this.#readState(setup.database).catch(() => {});
      if (result.syncOK) this.log(`Sync: ${result.codeStr}, ${result.nbUpdated} rows changed here`);
      else this.error(`Sync: ${result.codeStr}, ${result.message}`);
      return result;
    } catch (error) {
      this.error(`Sync: ${error}`);
      return { syncOK: false, codeStr: 'deviceError', status: 0, message: `${error}`, nbUpdated: 0 };
    }
  }

  setFirstSync = (): Promise<void> => this.#change({ sendsAll: true });
  setSyncDate = (marker: 1 | -1): Promise<void> => this.#change({ marker });
  getLastSyncDate = (): number => this.#state.marker ?? this.#state.syncedAtMs;
  hasAlreadySyncedBefore = async (): Promise<boolean> => !!this.#setup && (await readSyncState(this.#setup.database.run)).syncedAtMs > 0;

  #configured(): SyncSetup {
    if (!this.#setup) throw new Error('The sync is not set up yet');
    return this.#setup;
  }

  async #change(change: Partial<SyncState>): Promise<void> {
    const { database } = this.#configured();
    await changeSyncState(database.run, change);
    await this.#readState(database);
  }

  async #readState(database: SqlDatabase): Promise<void> {
    const state = await readSyncState(database.run);
    if (database === this.#setup?.database) this.#state = state;
  }
}
