import { cleanHtml } from '../../../platform/cleanHtml';
import { CONST } from '../../../utils/constants/Constants';
import { Device } from '../../../utils/device/Device';
import { LocalParams } from '../../../utils/device/LocalParams';
import { STR } from '../../../utils/localization/STR';
import { Notifications } from '../../../utils/native/Notifications';
import { Variable } from '../../../utils/variables/Variable';
import { PageMixin } from '../PageMixin';

/** The phone's own question has come up by then. Its answer is not waited for. */
const NEXT_AFTER_MS = 1000;

/** An Android phone is not asked: its reminders are on, until the learner switches them off. */
export function switchRemindersOn(): void {
  const isDecided = Variable.getValue(CONST.VARIABLE.LOCAL_NOTIFICATIONS_ACTIVATED) !== undefined;
  if (Device.getPlatform() === 'android' && !isDecided && LocalParams.isLocalNotificationActivated() !== false)
    void Notifications.activate();
}

async function mayNotify(): Promise<boolean> {
  if (Device.isNativeShell) return true;
  return (
    (await (Device.isWebPlatform ? Notifications.requestPermissionFromTopWindow() : Notifications.requestPermissionLocally())) === 'granted'
  );
}

/** An iPhone asks only once whether the app may notify, so the app says first what for. */
export class LocalNotificationsViewMixin extends PageMixin {
  static override readonly marker = 'notificationsSetup';

  override render(): void {
    for (const name of ['learningReminders', 'notificationsSetup'] as const) {
      const place = this.find(`.${name}`);
      if (place) place.innerHTML = cleanHtml(STR[name]);
    }
    this.onTap('.show-notifications-popup', () => this.showNotificationsPopup());
    this.onTap('.btn-next-wizard-step-notif', () => this.denyNotifications());
  }

  async showNotificationsPopup(): Promise<void> {
    if (!(await mayNotify())) return this.denyNotifications();
    void Notifications.activate();
    this.after(NEXT_AFTER_MS, () => void this.view.nextStep());
  }

  denyNotifications(): Promise<void> {
    void Notifications.desactivate();
    return this.view.nextStep();
  }
}
