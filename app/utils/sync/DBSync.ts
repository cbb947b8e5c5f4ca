import { clock } from '../../platform/clock';
import { Emitter } from '../../platform/Emitter';
import { Logger } from '../base/Logger';
import { CONST } from '../constants/Constants';

/** How a sync ended, or why there was none. */
export type SyncOutcome = 'synced' | 'nothingToSync' | 'alreadySyncing' | 'failed';

type SyncEvents = {
  /** The account and the course are known. True when the app starts, false when one of them has changed. */
  initialized: boolean;
  startSync: void;
  /** Follows every "startSync", whatever became of the sync. */
  endSync: SyncOutcome;
};

/** The server's own time and some more. A sync that has not answered by then is given up. */
const LONGEST_SYNC_MS = CONST.SYNC_TIMEOUT + 4000;

/** Keeps the learner's progress the same on all devices. */
class ProgressSync extends Emitter<SyncEvents> {
  syncing = false;
  /** One exchange with the server. There is nothing to sync without it. */
  exchange?: () => Promise<SyncOutcome>;

  init(isStartup: boolean): void {
    this.trigger('initialized', isStartup);
  }

  /** One sync at a time. Never rejects: the app goes on without, and the outcome tells those who ask. */
  async syncNow(): Promise<SyncOutcome> {
    if (this.syncing) return 'alreadySyncing';
    if (!this.exchange) return 'nothingToSync';
    this.syncing = true;
    this.trigger('startSync');
    const outcome = await Promise.race([this.exchange(), tooLong()]).catch(failed);
    this.syncing = false;
    this.trigger('endSync', outcome);
    return outcome;
  }
}

async function tooLong(): Promise<never> {
  await clock.wait(LONGEST_SYNC_MS);
  throw new Error('no answer');
}

function failed(error: unknown): SyncOutcome {
  Logger.error(`The sync failed: ${error}`);
  return 'failed';
}

export const DBSync = new ProgressSync();
