/*
 * Accepts calls to show and hide the splash screen, without effect.
 */
import type { SplashScreenPlugin } from '@capacitor/splash-screen';

export default { show: async () => {}, hide: async () => {} } satisfies Partial<SplashScreenPlugin>;
