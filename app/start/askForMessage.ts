import { whenIdle } from '../platform/whenIdle';
import { Logger } from '../utils/base/Logger';
import { Device } from '../utils/device/Device';

let hasAsked = false;

/** Once a start, though it comes again with every course switch. */
export async function askForMessage(isFirstLaunch: boolean): Promise<void> {
  if (hasAsked) return;
  hasAsked = true;
  // No message covers the wizard. A plain browser starts without one, so its first launch may never end.
  if (isFirstLaunch && (Device.isNativeShell || Device.isWebPlatform)) return;
  await whenIdle();
  if (!Device.isOnline()) return;
  const loaded = await import('../utils/social/Messaging').catch((error) => Logger.debug(`The messages were not loaded: ${error}`));
  await loaded?.Messaging.poll();
}
