import { CONST } from '../../utils/constants/Constants';
import { DBDAO } from '../../utils/database/DBDAO';
import { Device } from '../../utils/device/Device';
import { Localization } from '../../utils/localization/Localization';
import { Notifications } from '../../utils/native/Notifications';
import { Leaderboards } from '../../utils/social/Leaderboards';
import { BackgroundSynchronizer } from '../../utils/sync/BackgroundSynchronizer';
import { DBSync } from '../../utils/sync/DBSync';
import { CachedVariable } from '../../utils/variables/CachedVariable';
import { theme } from '../../utils/variables/theme';
import { UserParams } from '../../utils/variables/UserParams';
import type { Setting } from './Setting';

const { SOUND_EFFECTS_ENABLED, TRANSCRIPTION_ENABLED } = CONST.VARIABLE;

/** A browser sends the change at once, since it may be closed at any moment. A sync that runs has read its rows already. */
const storeAndSend = (name: string) => async (isOn: boolean) => {
  await CachedVariable.set(name, isOn);
  void DBSync.whenFree().then(BackgroundSynchronizer.forceBackgroundSync);
};

/** The settings that are on or off. */
export const switches = {
  syncPeriodically: {
    get: BackgroundSynchronizer.isBackgroundSyncEnabled,
    set: (isOn) => CachedVariable.set(CONST.SYNC_PERIODICALLY_ENABLED_VARIABLE.NAME, isOn).finally(BackgroundSynchronizer.reload),
  },
  notifications: {
    // A browser could not keep what the switch promises.
    isOffered: () => !Device.isWeb,
    get: () => Notifications.isActivated(),
    set: (isOn) => (isOn ? Notifications.activate() : Notifications.desactivate()),
  },
  darkMode: {
    isOffered: () => !Localization.LOCALIZED.B2B,
    get: theme.isDark,
    set(isOn) {
      const stored = storeAndSend(CONST.DARK_MODE_ENABLED_VARIABLE)(isOn);
      theme.checkDarkMode();
      // Once more, for a value that was taken back.
      return stored.finally(theme.checkDarkMode);
    },
  },
  soundEffects: { get: UserParams.areSoundEffectsEnabled, set: storeAndSend(SOUND_EFFECTS_ENABLED) },
  images: { get: DBDAO.isImagesEnabled, set: storeAndSend(CONST.IMAGES_ENABLED_VARIABLE) },
  frontExample: {
    get: () => DBDAO.isSwitchVariableEnabled('EXAMPLE_ON_FRONT_ENABLED_VARIABLE'),
    set: storeAndSend(CONST.EXAMPLE_ON_FRONT_ENABLED_VARIABLE.NAME),
  },
  transcription: {
    isOffered: Localization.doesLangHaveTranscript,
    get: () => CachedVariable.get(TRANSCRIPTION_ENABLED) !== false,
    set: storeAndSend(TRANSCRIPTION_ENABLED),
  },
  gameServices: {
    isOffered: () => Leaderboards.isAvailable(),
    get: () => Leaderboards.isGameServicesAvailableAndEnabled(),
    set: storeAndSend(CONST.GAME_SERVICES_ENABLED_VARIABLE),
  },
} satisfies Record<string, Setting<boolean>>;
