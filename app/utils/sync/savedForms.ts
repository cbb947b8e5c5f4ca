import type { SqlDatabase } from '../../platform/sql/SqlDatabase';
import { DBSQL } from '../database/DBSQL';
import { Device } from '../device/Device';
import { Session } from '../learning/Session';
import { get_UserEmail } from '../placeholders/dynstr/account';
import { DBSync } from './DBSync';

const FIRST_WAIT_MS = 4000;
/** Many frames may wait for the same busy server. */
const LONGEST_WAIT_MS = 60_000;
/** The sign-in is refused, or the account is full: sending it again would change nothing. */
const STATUSES_IN_VAIN = [401, 413];

/** Each save has an object of its own. */
type Save = { email: string; database?: SqlDatabase };

/** The latest save, until it has arrived. */
let unsent: Save | undefined;
/** What `unsent` was when the latest sync began, which brings that save and all before it. */
let carried: Save | undefined;
let isSending = false;
let waitMs = FIRST_WAIT_MS;
let retry: ReturnType<typeof setTimeout> | undefined;

/** The companion site's frame keeps nothing, so what the learner saves there is sent until the account has it. */
export const savedForms = {
  /** Whichever sync brings them, they have arrived. */
  init(): void {
    DBSync.on('startSync', () => {
      carried = unsent;
    });
    DBSync.on('endSync', (outcome) => {
      const isWell = outcome === 'synced' || outcome === 'nothingToSync';
      if (isWell && unsent === carried) unsent = undefined;
    });
    // Whoever was logged out when it was to be sent again has come back.
    DBSync.on('initialized', () => {
      if (savedForms.areUnsent()) void send();
    });
  },

  /** Call it when the learner's change is stored. Elsewhere than in the frame it does nothing. */
  send(): void {
    if (!Device.isWebPlatform) return;
    unsent = { email: get_UserEmail(), database: DBSQL.database };
    waitMs = FIRST_WAIT_MS;
    void send();
  },

  /** Whether leaving the page could lose something. Not after a log-out or a course switch, when nothing would send it. */
  areUnsent: (): boolean => !!unsent?.email && unsent.email === get_UserEmail() && unsent.database === DBSQL.database,
};

async function send(): Promise<void> {
  if (isSending) return;
  isSending = true;
  clearTimeout(retry);
  const status = await syncUntilFailure();
  isSending = false;
  if (STATUSES_IN_VAIN.includes(status)) unsent = undefined;
  if (!savedForms.areUnsent()) return;
  retry = setTimeout(() => void send(), waitMs);
  waitMs = Math.min(2 * waitMs, LONGEST_WAIT_MS);
}

/** What is saved during one sync leaves with the next. Answers the last one's status. */
async function syncUntilFailure(): Promise<number> {
  for (;;) {
    while (DBSync.syncing) await DBSync.whenFree();
    if (!savedForms.areUnsent() || Session.isLoggingIn) return 0;
    const { outcome, status } = await DBSync.syncNow({ saveBandwidth: true });
    if (outcome !== 'synced') return status;
  }
}
