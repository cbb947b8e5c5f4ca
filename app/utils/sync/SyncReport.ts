/**
 * How a sync ended, or why there was none.
 * "nothingToSync": nothing has changed here and bandwidth was to be saved, or no course is open.
 * "cancelled": the learner said no to an iPhone's first sync, or has logged out meanwhile.
 */
export type SyncOutcome = 'synced' | 'failed' | 'nothingToSync' | 'alreadySyncing' | 'offline' | 'noAccount' | 'cancelled';

export type SyncReport = {
  outcome: SyncOutcome;
  /** That of the server's response, 0 without one. 401: the credential was refused. 429: too many wrong passwords. */
  status: number;
  /** Plain text for the learner. Empty when there is nothing to tell, or when it has been told. */
  message: string;
};

/** How a caller follows its sync, and the backup or restore that the server may ask for after it. */
export type SyncWatcher = {
  /** Takes plain texts once a sync is under way. A report always follows, so a mask may go up here. */
  progress?: (text: string) => void;
  /**
   * Takes the report of that backup or restore. It comes after the sync's own, hours later if the learner puts it off.
   * Without it, a backup that the learner agreed to shows its failure in a dialog.
   */
  onFollowUp?: (report: SyncReport) => void;
};

export type SyncOptions = SyncWatcher & {
  /** The learner has asked for this sync, and is told when another one runs. */
  forceSync?: boolean;
  /** No request is made when nothing has changed here. */
  saveBandwidth?: boolean;
  /** Sends every row and takes none, or takes every row. No further sync follows such a one. */
  full?: 'backup' | 'restore';
};

export const report = (outcome: SyncOutcome, message = '', status = 0): SyncReport => ({ outcome, status, message });

/** Whether the progress should have reached the server and has not. */
export const hasFailed = ({ outcome }: SyncReport): boolean => outcome === 'failed' || outcome === 'offline' || outcome === 'noAccount';
