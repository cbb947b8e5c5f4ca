/*
 * Tells the app `pause` and `resume` as the browser tab is hidden and shown; the other calls get
 * fixed answers or do nothing.
 */
import type { AppPlugin } from '@capacitor/app';

document.addEventListener('visibilitychange', () => window.phone.emit('App', document.hidden ? 'pause' : 'resume'));

export default {
  getInfo: async () => ({ id: 'org.example.app', name: 'App', version: '1.0.0', build: '1' }),
  getState: async () => ({ isActive: true }),
  minimizeApp: async () => {},
  exitApp: async () => {},
} satisfies Partial<AppPlugin>;
