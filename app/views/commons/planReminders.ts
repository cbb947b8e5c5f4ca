import { Device } from '../../utils/device/Device';
import { Notifications } from '../../utils/native/Notifications';

/** After new counts. An iPhone asks for its permission only once: not before there is something to remind of. */
export async function planReminders(hasCards: boolean): Promise<void> {
  if (Device.isNativeShell && Device.isIOS)
    await Notifications.allowIOSNotifications(hasCards && !Notifications.areIOSNotificationsDenied());
  await Notifications.refresh();
}
