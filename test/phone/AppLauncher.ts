import type { AppLauncherPlugin } from '../../app/platform/otherApps';

export default {
  canOpenUrl: async () => ({ value: false }),
} satisfies AppLauncherPlugin;
