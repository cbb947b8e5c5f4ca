import { clock } from '../../platform/clock';
import { hashHistory } from '../../platform/hashHistory';
import { mask } from '../../platform/mask';
import { AccountManager } from '../../utils/account/AccountManager';
import { Logger } from '../../utils/base/Logger';
import { UI } from '../../utils/base/UI';
import { CONST } from '../../utils/constants/Constants';
import { SwitchAppUtils } from '../../utils/courses/SwitchAppUtils';
import { Device } from '../../utils/device/Device';
import { LocalParams } from '../../utils/device/LocalParams';
import { Session } from '../../utils/learning/Session';
import { Localization } from '../../utils/localization/Localization';
import { STR } from '../../utils/localization/STR';
import { DynSTR } from '../../utils/placeholders/DynSTR';
import { Leaderboards } from '../../utils/social/Leaderboards';
import { DBSync } from '../../utils/sync/DBSync';
import { hasFailed, type SyncReport } from '../../utils/sync/SyncReport';
import { whileBusy } from '../commons/whileBusy';
import { DialogBox } from '../shell/DialogBox';
import { ifOnline } from './ifOnline';

/** A slow sync goes on without the mask. */
const MASK_MS = 30_000;

/** The head of the settings: the account, its last sync, a sync now, and the way to another account. */
export class SyncBlock {
  /** Plain text, which may hold the server's own words. Empty unless this screen's last sync has failed. */
  error = '';
  isSignedOut = false;
  #lastSyncMs = 0;

  constructor(readonly changed: () => void) {}

  /** Empty without an account. On an iPhone an address that only the course knows is none. */
  get userEmail(): string {
    const isOnlyInCourse = !LocalParams.getParam(CONST.VARIABLE.USER_EMAIL) && !Session.isLoggedIn;
    return Device.isIOS && Device.isNativeShell && isOnlyInCourse ? '' : DynSTR.get_UserEmail();
  }

  /** Such as "5 minutes ago". Values of 1 or less are the sync's markers, and no times. */
  get lastSyncDate(): string | undefined {
    return this.#lastSyncMs > 1 ? Localization.timeFromNow(this.#lastSyncMs) : undefined;
  }

  async refresh(): Promise<void> {
    this.changed();
    this.isSignedOut = await AccountManager.isSignedOut();
    // Offline, the code that knows the date may be out of reach.
    this.#lastSyncMs = await DBSync.getLastSyncDate().catch(() => this.#lastSyncMs);
    this.changed();
  }

  async setupAccountAndSync(): Promise<void> {
    if (DBSync.syncing) return;
    const answer = await AccountManager.doWithAccount();
    if (answer === 'left') return;
    if (answer !== 'ready') await comeBack();
    if (answer !== 'synced') await this.#syncProgress();
  }

  changeEmail(): Promise<void> {
    return ifOnline(async () => {
      const question = { title: STR.changeAccount, message: STR.changeAccountWarningMSG, btnNO: STR.Cancel };
      if ((await DialogBox.show(question)) !== 'ok') return;
      notePendingChange();
      const answer = await AccountManager.askForAccount();
      if (answer === 'left') return;
      await comeBack();
      if (answer === 'synced') return;
      await DBSync.setFirstSync().catch((error) => Logger.warn(`The sync is not marked as a first one: ${error}`));
      await this.#syncProgress();
    });
  }

  #syncProgress(): Promise<void> {
    return ifOnline(async () => {
      const hadGameServices = Leaderboards.isGameServicesAvailableAndEnabled();
      this.error = '';
      const report = await whileBusy(() => this.#sync(), STR.synchronizeInProgress, MASK_MS);
      if (!hadGameServices && Leaderboards.isGameServicesAvailableAndEnabled()) void Leaderboards.setupGameCenter(false);
      this.#tell(report);
    });
  }

  async #sync(): Promise<SyncReport> {
    await fetchMissingCourseList();
    const report = await DBSync.syncNow({
      forceSync: true,
      progress: (text) => mask.busy(text, MASK_MS),
      onFollowUp: (followUp) => {
        mask.idle();
        this.#tell(followUp);
      },
    });
    if (report.outcome === 'synced') void fetchMissingCourseList();
    return report;
  }

  #tell(report: SyncReport): void {
    this.error = hasFailed(report) ? report.message : '';
    this.changed();
    if (report.message) void DialogBox.show({ message: report.message });
  }
}

/** From the account screen, which lies one step ahead of the settings. */
function comeBack(): Promise<string> {
  return new Promise((resolve) => {
    UI.once('route', resolve);
    hashHistory.back();
  });
}

/** It stays until a login to another address completes it. */
function notePendingChange(): void {
  const change = { old_email: DynSTR.get_UserEmail(), new_email: 'NA', change_date: new Date(clock.now()).toDateString() };
  if (change.old_email) LocalParams.setParam(CONST.PARAM_CHANGE_EMAIL_PROCEDURE, JSON.stringify(change));
}

/** Only an iPhone asks for it. The request has its own time limit and logs its failure, which holds up no sync. */
async function fetchMissingCourseList(): Promise<void> {
  if (!SwitchAppUtils.hasExistingAppsInfo()) await SwitchAppUtils.fetchExistingAppsInfo().catch(() => {});
}
