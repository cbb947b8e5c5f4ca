import { App } from '@capacitor/app';
import { shell } from './shell';

/** Tells of each link that a phone opens the app with. The shell keeps the one that started the app until someone listens. */
export function followLaunchLinks(onLink: (address: string) => void): void {
  if (shell.isNative()) void App.addListener('appUrlOpen', ({ url }) => onLink(url));
}
