import { Emitter } from '../../platform/Emitter';
import { Latch } from '../../platform/Latch';
import type { SqlDatabase } from '../../platform/sql/SqlDatabase';
import { Logger } from '../base/Logger';
import { UI } from '../base/UI';
import { CONST } from '../constants/Constants';
import { DBSQL } from '../database/DBSQL';
import { Device } from '../device/Device';
import { Localization } from '../localization/Localization';
import { STR } from '../localization/STR';
import { get_UserEmail } from '../placeholders/dynstr/account';
import { CachedVariable } from '../variables/CachedVariable';
import { report, type SyncOptions, type SyncOutcome, type SyncReport, type SyncWatcher } from './SyncReport';

export type { SyncOutcome };

type SyncEvents = {
  /** The account and the course are known. True when the app starts, false when one of them has changed. */
  initialized: boolean;
  startSync: void;
  /** Follows every "startSync", whatever became of the sync. */
  endSync: SyncOutcome;
};

/** Taken together: during a course switch the active course is not yet that of the open database. */
export type OpenCourse = { database: SqlDatabase; course: string };

/** `followUp` has the given service make the backup or restore that the server has asked for. */
export type Exchanged = SyncReport & { followUp?: (sync: ProgressSync) => void };

/** What one request may take and some more. A sync that hears nothing for so long is given up. */
const LONGEST_SYNC_MS = CONST.SYNC_TIMEOUT + 4000;

/** It comes with the account's form, or here for a learner who has an account. The first screen does without. */
const engine = () => import('./syncOnce');

/** Keeps the learner's progress the same on all devices. */
export class ProgressSync extends Emitter<SyncEvents> {
  syncing = false;
  /** No sync starts: from the beginning of a course switch until it is clear whose account the new course has. */
  isOnHold = false;
  /** One exchange with the server, and all that its answer brings about here. */
  exchange = async (open: OpenCourse, options: SyncOptions, onAnswer: () => void): Promise<Exchanged> =>
    (await engine()).syncOnce(open, options, onAnswer);

  #open?: OpenCourse;
  readonly #ended = new Latch();

  /** Call it whenever another database is open or the account has changed. */
  init(isStartup: boolean): void {
    this.#open = DBSQL.database && { database: DBSQL.database, course: Localization.getGeneralAppVersion() };
    // Now, while the page's server is within reach: a browser does not ask twice for a chunk that failed.
    if (get_UserEmail() && Device.isOnline()) engine().catch((error) => Logger.error(`The sync was not loaded: ${error}`));
    this.trigger('initialized', isStartup);
  }

  /** One sync at a time. Never rejects: the app goes on without, and the report tells those who ask. */
  async syncNow(options: SyncOptions = {}): Promise<SyncReport> {
    if (this.syncing) return refuseSecond(options);
    if (!Device.isOnline()) return report('offline', STR.syncOffline);
    if (!get_UserEmail()) return report('noAccount', STR.syncNoEmail);
    const open = this.#open;
    if (this.isOnHold || !open || open.database !== DBSQL.database || open.database.takenOver.isOpen) return report('nothingToSync');

    this.syncing = true;
    this.#ended.close();
    if (isFirstOnIOS() && !(await mayStartFirstSync())) {
      this.#free();
      return report('cancelled');
    }
    this.trigger('startSync');
    const { followUp, ...ended } = await inTime((onAnswer) => this.exchange(open, options, onAnswer)).catch(failed);
    this.#free();
    this.trigger('endSync', ended.outcome);
    followUp?.(this);
    return ended;
  }

  /** Resolves at once, or when the running sync is over. Unlike "endSync" it also follows one that was cancelled. */
  whenFree = async (): Promise<void> => (this.syncing ? this.#ended.when() : undefined);

  /** Sends every row of this device. */
  backupAll = (watcher?: SyncWatcher): Promise<SyncReport> => this.syncNow({ ...watcher, forceSync: true, full: 'backup' });

  /** What Android has granted. The next sync tells the server. */
  updateDevicePermissions(permissions: string): void {
    Device.permissions = permissions;
  }

  /** In ms. Values of 1 or less are no dates. */
  getLastSyncDate = async (): Promise<number> => (await this.#tableSync()).getLastSyncDate();
  hasAlreadySyncedBefore = async (): Promise<boolean> => (await this.#tableSync()).hasAlreadySyncedBefore();
  /** The next sync sends every row. */
  setFirstSync = async (): Promise<void> => (await this.#tableSync()).setFirstSync();

  async #tableSync() {
    if (!this.#open) throw new Error('No course is open');
    return (await engine()).tableSyncFor(this.#open);
  }

  #free(): void {
    this.syncing = false;
    this.#ended.open();
  }
}

function refuseSecond({ forceSync }: SyncOptions): SyncReport {
  Logger.warn('A sync is already in progress, doing nothing');
  if (forceSync) void UI.dialog({ message: STR.error2SyncSameTime });
  return report('alreadySyncing');
}

const isFirstOnIOS = (): boolean => Device.isIOS && CachedVariable.get(CONST.VARIABLE.ALREADY_SYNC) !== true;

/** What cannot be loaded here cannot be for the exchange either, which then tells. */
const mayStartFirstSync = (): Promise<boolean> =>
  engine().then(
    ({ confirmFirstSync }) => confirmFirstSync(),
    () => true,
  );

/** Each call of `onAnswer` gives the work its time anew. */
function inTime<T>(work: (onAnswer: () => void) => Promise<T>): Promise<T> {
  return new Promise((resolve, reject) => {
    let guard: ReturnType<typeof setTimeout> | undefined;
    const wait = () => {
      clearTimeout(guard);
      guard = setTimeout(() => reject(new Error('no answer')), LONGEST_SYNC_MS);
    };
    wait();
    void work(wait)
      .then(resolve, reject)
      .finally(() => clearTimeout(guard));
  });
}

function failed(error: unknown): Exchanged {
  Logger.error(`The sync failed: ${error}`);
  return report('failed', STR.syncKoMsg);
}

export const DBSync = new ProgressSync();
