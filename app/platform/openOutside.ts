import { otherApps } from './otherApps';

/** No other address from outside may be opened: other schemes run code or start apps. */
export const isWebAddress = (text: string): boolean => /^https?:\/\//i.test(text);

/** Opens an address beside the app: a new tab in a browser; on a phone the system's browser, or the app that it belongs to. */
export function openOutside(address: string): void {
  if (otherApps.isAvailable()) void otherApps.open(address);
  else window.open(address, '_blank', 'noopener');
}
