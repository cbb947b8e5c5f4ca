import { notificationsList } from '../../../templates/settings/notificationsList';
import { clock } from '../../platform/clock';
import { checkForContentUpdates } from '../../start/contentUpdates';
import { FacebookAccount } from '../../utils/account/FacebookAccount';
import { forgetAccount } from '../../utils/account/forgetAccount';
import { Logger } from '../../utils/base/Logger';
import { ZORV } from '../../utils/base/ZORV';
import { UpdateUtils } from '../../utils/courses/UpdateUtils';
import { DBCreator } from '../../utils/database/DBCreator';
import { Device } from '../../utils/device/Device';
import { ImageManager } from '../../utils/files/ImageManager';
import { Localization } from '../../utils/localization/Localization';
import { STR } from '../../utils/localization/STR';
import { Notifications } from '../../utils/native/Notifications';
import { SoundDownloader } from '../../utils/sound/SoundDownloader';
import { DBSync } from '../../utils/sync/DBSync';
import { whileBusy } from '../commons/whileBusy';
import { BottomNotification } from '../shell/BottomNotification';
import { DialogBox } from '../shell/DialogBox';
import { FAQView } from '../shell/help/FAQView';
import { ifOnline } from './ifOnline';
import { rebuildContent } from './rebuildContent';

const NOTIFICATIONS_SHOWN = 10;
const TEST_COEFFICIENT = 10_000;

/** What the buttons of the support screen do. None rejects: each tells the learner how it went. */
export const supportActions = {
  deleteUserAccount: () => FAQView.openContactForm(`Admin (${Device.isIOS ? 'IOS' : 'Android'}) - ${STR.requestAccountDeletion}`),

  reloadDB: () => attempt(STR.reloadDatabase, () => rebuildContent(DBCreator.updateOrPopulateDB).then(finished)),

  backupAll: () =>
    ifOnline(() => attempt(STR.backupAll, async () => (await whileBusy(() => DBSync.backupAll(), STR.synchronizeInProgress)).message)),

  /** On a phone the download's own notice is all that is told. */
  downloadAllSounds: () =>
    ifOnline(() =>
      attempt(STR.downloadAllSounds, async () => {
        if (Device.isWeb) return STR.noSoundsToDownloadMsg;
        await SoundDownloader.checkIfWeNeedToDownloadSounds({ force: true, alsoPackSounds: true });
      }),
    ),

  showNotifications: () =>
    attempt(STR.notifications, async () => {
      // An iPhone has those of all courses in one list.
      const own = (await Notifications.getInfo()).filter(({ data }) => !Device.isIOS || !data || data === Localization.getAppVersion());
      if (!own.length) return STR.noNotificationsScheduledMsg;
      const isToCome = ({ atMs }: { atMs: number }) => Number(atMs > clock.now());
      const dueFirst = own.sort((one, other) => isToCome(one) - isToCome(other));
      void DialogBox.show({ message: notificationsList(dueFirst.slice(0, NOTIFICATIONS_SHOWN)) });
    }),

  scheduleTestNotifications: () =>
    attempt(STR.notifications, async () => {
      await Notifications.refresh(TEST_COEFFICIENT, true);
      if (Notifications.isNotificationInvalidated) throw new Error('The phone has not taken them.');
      return (await Notifications.getInfo()).length ? STR.testNotificationsScheduledMsg : STR.noNotificationsScheduledMsg;
    }),

  clearImageCache: () => attempt(STR.clearImageCache, () => ImageManager.clearCache().then(finished)),

  unlinkAccount: () =>
    attempt(STR.logout, async () => {
      await whileBusy(forgetAccount);
      // It may ask for the password of the account that has just gone.
      BottomNotification.hideFirst();
      await DialogBox.show({ title: STR.logout, message: STR.unlinkAccount, btnOK: STR.Close });
      void FacebookAccount.logout();
      ZORV.trigger('gotoURL', 'index');
    }),

  /** A refusal has no answer, and has been told. */
  restoreAppsInfo: () =>
    attempt(STR.restoreExistingAppsInfo, async () => ((await whileBusy(UpdateUtils.restoreAppsInfo)) === undefined ? '' : finished())),

  /** Newer content has its own dialogs. */
  forceCheckForContentUpgrade: () =>
    ifOnline(() =>
      attempt(STR.checkForContentUpdates, async () => {
        const startMs = clock.now();
        if (await findsNewerContent()) return;
        if (!UpdateUtils.hasCheckedSince(startMs)) throw new Error('The server has not answered.');
        return finished();
      }),
    ),
};

const finished = () => STR.finished;

/** The action answers its message, unless it has none. */
async function attempt(title: string, action: () => Promise<string | undefined>): Promise<void> {
  const message = await action().catch((error) => {
    Logger.warn(`"${title}" has failed: ${error}`);
    return STR.actionFailedMsg;
  });
  if (message) await DialogBox.show({ title, message });
}

/** The event comes before the check of the sounds, which may take long. */
function findsNewerContent(): Promise<boolean> {
  return new Promise((resolve, reject) => {
    const stopListening = ZORV.once('UPDATE_CHECK_DONE', () => resolve(false));
    void checkForContentUpdates(true)
      .then(() => resolve(true), reject)
      .finally(stopListening);
  });
}
