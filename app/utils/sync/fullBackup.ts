import { clock } from '../../platform/clock';
import { Logger } from '../base/Logger';
import { UI } from '../base/UI';
import { CONST } from '../constants/Constants';
import { DBDAOStats } from '../database/DBDAOStats';
import { STR } from '../localization/STR';
import { ACCEPTED, backupReminder } from './backupReminder';
import type { Exchanged, ProgressSync } from './DBSync';
import { hasFailed, report, type SyncOptions, type SyncReport, type SyncWatcher } from './SyncReport';
import { noteAccount } from './syncCredentials';
import type { ServerAnswer, SyncInfo } from './TableSync';

const { REMINDER_INTERVAL } = CONST.PARAM_BACKUP_LATER_REMINDER;
const WEEK_MS = 12 * 7 * REMINDER_INTERVAL;
/** A backup of up to so many progress rows is made without a question. */
const SILENT_ROWS = 1000;
/** The end of the first sync is seen before the second begins. */
const FOLLOW_UP_MS = 500;

/** Who follows the backup or restore, and whether the account that it is meant for is still signed in. */
type Watcher = SyncWatcher & { isSignedIn: () => boolean };
type Follower = Watcher & { sync: ProgressSync };

/** Answers what starts the backup or the restore, when the server's counts and the device's differ. */
export function checkBackupinconsistency(answer: ServerAnswer, sent: SyncInfo, watcher: Watcher): Exchanged['followUp'] {
  const comparison = [
    `clientNbCardKnown=${sent.nbCardKnown}/server=${answer.nbCardKnown}`,
    `clientNbCardToReview=${sent.nbCardToReview}/server=${answer.nbCardToReview}`,
    `clientNbUserCard=${sent.nbUserCard}/server=${answer.nbUserCard}`,
  ].join(' ');
  Logger.debug(comparison);
  if (answer.syncAllData || answer.clientShouldSendAllData) return (sync) => void backUpOrAsk({ ...watcher, sync });
  if (answer.serverShouldSendAllData)
    return (sync) => {
      watcher.progress?.(STR.restoreNotice);
      void followUp('restore', { ...watcher, sync });
    };
}

/** Tells of no progress before the backup itself does: it may never come, and a caller's mask would stay up. */
async function backUpOrAsk(watcher: Follower): Promise<void> {
  if ((await DBDAOStats.get_nbTotalStats()) <= SILENT_ROWS) return void followUp('backup', watcher);
  const asked = backupReminder.read();
  if (!asked || Math.abs(clock.now() - asked.last_asked) > WEEK_MS) await askForFullBackup(watcher);
}

async function askForFullBackup(watcher: Follower): Promise<void> {
  if (!watcher.isSignedIn()) return;
  const last_asked = clock.now();
  const answer = await UI.ask({ message: STR.fullBackupMSG, btnOK: STR.yesConfirmNowMSG, btnNO: STR.notNowRemindLaterMSG });
  if (answer === 'no') backupReminder.putOff(last_asked, () => void askForFullBackup(watcher));
  if (answer !== 'ok') return;
  const ended = await followUp('backup', watcher);
  if (ended.outcome === 'synced') backupReminder.store({ last_asked, reminder_date: ACCEPTED });
  // The learner has agreed to it, so a failure is told even where no screen waits for the report.
  else if (hasFailed(ended) && !watcher.onFollowUp) void UI.ask({ message: ended.message });
}

/** Asks again, on behalf of no screen. */
export const performFullBackupReminder = (sync: ProgressSync): Promise<void> =>
  askForFullBackup({
    sync,
    isSignedIn: noteAccount(),
    progress: (text) => UI.busy(text),
    onFollowUp({ message }) {
      UI.idle();
      if (message) void UI.ask({ message });
    },
  });

/** It waits for its turn: a browser syncs after every card, and the learner has not asked for two syncs at once. */
async function followUp(full: SyncOptions['full'], { progress, onFollowUp, sync, isSignedIn }: Follower): Promise<SyncReport> {
  await clock.wait(FOLLOW_UP_MS);
  while (sync.syncing) await sync.whenFree();
  const ended = isSignedIn() ? await sync.syncNow({ progress, full }) : report('cancelled');
  onFollowUp?.(ended);
  return ended;
}
