import { Capacitor, registerPlugin } from '@capacitor/core';

/** What the app uses of Capacitor's App Launcher plugin. */
export type AppLauncherPlugin = { canOpenUrl(options: { url: string }): Promise<{ value: boolean }> };

const AppLauncher = registerPlugin<AppLauncherPlugin>('AppLauncher');

/** Whether an app on the phone opens such an address. False when the phone does not tell, and in a browser. */
export async function canOpenInOtherApp(url: string): Promise<boolean> {
  if (!Capacitor.isNativePlatform()) return false;
  const answer = await AppLauncher.canOpenUrl({ url }).catch(() => null);
  return answer?.value === true;
}
