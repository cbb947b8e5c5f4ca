/*
 * Describes one simulated phone, whose maker and model follow the platform of `window.phone` and
 * whose language is the browser's.
 */
import type { DevicePlugin } from '@capacitor/device';

export default {
  getId: async () => ({ identifier: 'simulated-phone' }),
  getInfo: async () => {
    // Needs "android" or "ios": for "web" the table below has no entry.
    const platform = window.phone.platform as 'android' | 'ios';
    const { manufacturer, model } = {
      android: { manufacturer: 'Google', model: 'Pixel 9' },
      ios: { manufacturer: 'Apple', model: 'iPhone17,1' },
    }[platform];
    return { platform, operatingSystem: platform, osVersion: '18', manufacturer, model, isVirtual: true, webViewVersion: '140' };
  },
  getLanguageTag: async () => ({ value: navigator.language }),
} satisfies Partial<DevicePlugin>;
