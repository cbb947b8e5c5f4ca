import type { AppLauncherPlugin } from '@capacitor/app-launcher';

/** The phone has a browser and a mail program, and no other app. */
const isKnown = (url: string) => /^(https?|mailto):/.test(url);

export default {
  canOpenUrl: async ({ url }) => ({ value: isKnown(url) }),

  async openUrl({ url }) {
    if (url.startsWith('http')) window.open(url, '_blank', 'noopener');
    return { completed: isKnown(url) };
  },
} satisfies AppLauncherPlugin;
