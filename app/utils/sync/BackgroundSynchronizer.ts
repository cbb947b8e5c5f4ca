import { User } from '../../models/User';
import { clock } from '../../platform/clock';
import { network } from '../../platform/network';
import { Logger } from '../base/Logger';
import { UI } from '../base/UI';
import { ZORV } from '../base/ZORV';
import { CONST } from '../constants/Constants';
import { DBDAO } from '../database/DBDAO';
import { DynValues } from '../database/DynValues';
import { Device } from '../device/Device';
import { Session } from '../learning/Session';
import { STR } from '../localization/STR';
import { get_UserEmail } from '../placeholders/dynstr/account';
import { CachedVariable } from '../variables/CachedVariable';
import { backupReminder } from './backupReminder';
import { DBSync } from './DBSync';
import { hasFailed, type SyncReport } from './SyncReport';

const INTERVAL_MS = CONST.SYNC_BACKGROUND_INTERVAL;
/** However many attempts have failed, the next waits no more intervals than these. */
const LONGEST_WAIT = 10;
/** A device with progress of its own can be used while a slow start-up sync goes on. */
const START_MASK_MS = 3000;

let timer: ReturnType<typeof setInterval> | undefined;

/** Starts syncs without being asked: at the start, on resume, when the network is back, from time to time. */
export const BackgroundSynchronizer = {
  init(): void {
    backupReminder.init(async () => (await import('./fullBackup')).performFullBackupReminder(DBSync));
    DBSync.on('initialized', (isStartup) => {
      if (!isStartup) return;
      BackgroundSynchronizer.reload();
      syncAtStart().catch(logFailure);
    });
    // The switch may have come with the sync: always so in the frame.
    DBSync.on('endSync', () => {
      if (BackgroundSynchronizer.isBackgroundSyncEnabled() !== (timer !== undefined)) BackgroundSynchronizer.reload();
    });
    ZORV.on('app-resumed', () => void syncOnResume().catch(logFailure));
    network.on('change', () => void sendWhatWaited().catch(logFailure));
  },

  isBackgroundSyncEnabled: (): boolean => DBDAO.isSwitchVariableEnabled('SYNC_PERIODICALLY_ENABLED_VARIABLE'),

  /** For browsers, which may be closed at any moment. It does not ask the switch. */
  async forceBackgroundSync(): Promise<void> {
    if (Device.isWeb && !Session.isLoggingIn && !DBSync.syncing) await syncWithMark();
  },

  /** Starts or stops the timer, as the switch says. */
  reload(): void {
    clearInterval(timer);
    timer = BackgroundSynchronizer.isBackgroundSyncEnabled() ? setInterval(periodicAttempts(), INTERVAL_MS) : undefined;
  },
};

const logFailure = (error: unknown): void => Logger.error(`No sync in the background: ${error}`);
const isOnHold = (): boolean => DBSync.syncing || DBSync.isOnHold;

/** The header shows its mark meanwhile, but not for a sync that cannot even begin. */
async function syncWithMark(saveBandwidth = false): Promise<SyncReport> {
  const ended = DBSync.syncNow({ saveBandwidth });
  if (!DBSync.syncing) return ended;
  Session.setIsSyncingInBackground(true);
  return ended.finally(() => Session.setIsSyncingInBackground(false));
}

async function syncAtStart(): Promise<void> {
  const isEmptyFrame = Device.isWebPlatform && CachedVariable.get(CONST.VARIABLE.ALREADY_SYNC) !== true;
  if (!isEmptyFrame && !BackgroundSynchronizer.isBackgroundSyncEnabled()) return;
  if (!Device.isOnline() || !get_UserEmail() || !(await User.isSyncSetup()) || isOnHold()) return;
  UI.busy(STR.synchronizeInProgress, isEmptyFrame ? undefined : START_MASK_MS);
  await syncWithMark();
  UI.idle();
}

/** A sign-in with another provider ends with a resume too. */
async function syncOnResume(): Promise<void> {
  if (!Device.isNativeShell || !BackgroundSynchronizer.isBackgroundSyncEnabled() || !get_UserEmail()) return;
  const sinceMs = Math.abs(clock.now() - (await DBSync.getLastSyncDate()));
  if (sinceMs <= INTERVAL_MS || !Device.isOnline() || Session.isLoggingIn || isOnHold()) return;
  if (hasFailed(await syncWithMark())) await DynValues.recheckValues();
}

/** The timer may wait for minutes after its failures, and a frame that is closed meanwhile has kept nothing. */
async function sendWhatWaited(): Promise<void> {
  if (!Device.isOnline() || !(Device.isWeb || BackgroundSynchronizer.isBackgroundSyncEnabled())) return;
  if ((await User.isSyncSetup()) && !Session.isLoggingIn && !isOnHold()) await syncWithMark(true);
}

/** Answers what the timer does at each tick. Each failure in a row makes the next attempt wait one interval more. */
function periodicAttempts(): () => Promise<void> {
  let failures = 0;
  let lastAttemptMs = 0;
  return async () => {
    // Whole seconds, since a tick can come a moment early. The clock may have been set back.
    const seconds = Math.round(Math.abs(clock.now() - lastAttemptMs) / 1000);
    if (seconds * 1000 < Math.min(failures + 1, LONGEST_WAIT) * INTERVAL_MS || Session.isLoggingIn || isOnHold()) return;
    Logger.debugOnTopic('sync', `syncing periodically after ${lastAttemptMs ? `${seconds}sec` : 'beginning'}, fail count: ${failures}`);
    lastAttemptMs = clock.now();
    failures = hasFailed(await syncWithMark(true)) ? failures + 1 : 0;
  };
}
