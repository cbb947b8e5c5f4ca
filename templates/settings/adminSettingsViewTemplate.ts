import { html, nothing } from 'lit-html';
import { CONST } from '../../app/utils/constants/Constants';
import { Device } from '../../app/utils/device/Device';
import { Localization } from '../../app/utils/localization/Localization';
import { STR } from '../../app/utils/localization/STR';
import { Notifications } from '../../app/utils/native/Notifications';
import type { AdminSettingsView } from '../../app/views/settings/AdminSettingsView';
import { supportActions as actions } from '../../app/views/settings/supportActions';
import { actionRow, group, numbers, selectRow } from './settingRows';

const isPhone = () => Device.isIOS || Device.isAndroid;

const button = (name: string, label: string, action: () => unknown, { disabled = false } = {}) =>
  html`<button class="btn btn-${name}" ?disabled=${disabled} @click=${action}>${label}</button>`;

/** A row whose button has the heading's text. */
const repair = (name: string, title: string, description: string | undefined, action: () => unknown, state?: { disabled: boolean }) =>
  actionRow({ title, description }, button(name, title, action, state));

const notifications = () =>
  actionRow(
    { title: STR.notifications },
    button('show-notifications', STR.showNotifications, actions.showNotifications),
    button('schedule-test-notifications', STR.scheduleTestNotifications, actions.scheduleTestNotifications),
  );

const jokerBreaks = (view: AdminSettingsView) =>
  selectRow(
    { name: 'joker_breaks_select', title: STR.maxStreakJokerBreaks },
    numbers(CONST.LEARNING_STREAK_JOKER_DAYS_DEFAULT, CONST.LEARNING_STREAK_MAX_ALLOWED_BREAK_VALUE),
    { value: `${view.jokerBreaks}`, onChange: (days) => view.ajdustMaxJokerBreaks(Number(days)) },
  );

const wizard = (view: AdminSettingsView) =>
  actionRow(
    { title: STR.wizardTitleSettingsPage },
    html`<a class="btn btn-restartWizard" href="#startwizard/after/0" data-reverse="false" @click=${() => view.restartWizard()}>${STR.wizardActionSettingsPage}</a>`,
  );

const streakHistory = () =>
  actionRow(
    { title: STR.learningStreakHistory },
    html`<a class="btn" href="#page/${CONST.STREAK_HISTORY_PAGE}" data-reverse="false">${STR.learningStreakHistory}</a>`,
  );

const updateCheck = () =>
  actionRow(
    { title: STR.updateContent },
    button('force-check-for-content-update', STR.checkForUpdates, actions.forceCheckForContentUpgrade),
  );

const phoneRows = (view: AdminSettingsView) => html`
  ${repair('restore_apps_info', STR.restoreExistingAppsInfo, undefined, actions.restoreAppsInfo, { disabled: !view.isLoggedIn })}
  ${view.isLoggedIn && Device.isOnline() ? updateCheck() : nothing}
  <li>
    <label class="setting has-text">
      <h3>${STR.fcmToken}</h3>
      <textarea id="FCM_TOKEN" rows="7" cols="40" readonly .value=${view.pushToken}></textarea>
    </label>
  </li>`;

export const adminSettingsViewTemplate = (view: AdminSettingsView) => html`
  <div class="settings">
    <h2 class="only-heard">${STR.settings}</h2>
    ${group(
      undefined,
      isPhone() ? repair('deleteuser', STR.requestAccountDeletion, STR.requestAccountDeletionText, actions.deleteUserAccount) : nothing,
      repair('reloaddb', STR.reloadDatabase, STR.reloadDatabaseDesc, actions.reloadDB),
      repair('backupall', STR.backupAll, STR.backupAllDesc, actions.backupAll, { disabled: !view.hasSyncedBefore }),
      repair('downloadallsounds', STR.downloadAllSounds, STR.downloadAllSoundsDesc, actions.downloadAllSounds),
      Notifications.isEnabled() && Notifications.canGetInfo() ? notifications() : nothing,
      actionRow({ title: STR.images }, button('clearimages', STR.clearImageCache, actions.clearImageCache)),
      jokerBreaks(view),
      actionRow({ title: STR.unlinkAccountTitle }, button('unlink-acc', STR.unlinkAccountAction, actions.unlinkAccount)),
      wizard(view),
      streakHistory(),
      isPhone() && !Localization.LOCALIZED.B2B ? phoneRows(view) : nothing,
    )}
  </div>`;
