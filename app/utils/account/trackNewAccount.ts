import { Logger } from '../base/Logger';
import { Device } from '../device/Device';
import { Localization } from '../localization/Localization';
import { AppsFlyer } from '../native/AppsFlyer';

/** Tells install attribution of a new account. Never rejects. */
export async function trackNewAccount(email: string): Promise<void> {
  if (!Device.isNativeShell || Localization.LOCALIZED.B2B || !AppsFlyer.hasPluginInstalled()) return;
  const { name, value } = AppsFlyer.EVENTS.EVENT_SIGNUP;
  try {
    await AppsFlyer.init();
    await AppsFlyer.logEvent(name, { af_customer_user_id: email, af_event_value: value });
  } catch (error) {
    Logger.warn(`The new account was not reported: ${error}`);
  }
}
