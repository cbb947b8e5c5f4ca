import { Device } from '../../utils/device/Device';
import { Localization } from '../../utils/localization/Localization';
import { SoundManager } from '../../utils/sound/SoundManager';
import { SoundSynthesis } from '../../utils/sound/SoundSynthesis';
import type { Setting } from './Setting';

const FIRST_CHROME_WITH_RATE = 53;

function canChangeSpeechRate(): boolean {
  if (Device.isIOS9orSuperiorVersion || Device.isSafariDesktop() || Device.isFirefoxBrowser()) return true;
  if (!Device.isNativeShell) return Device.isChromeVersionAtLeast(FIRST_CHROME_WITH_RATE);
  return Device.isAndroid && SoundSynthesis.isAvailableFor(Localization.LOCALIZED.LANGUAGE_ORIGINAL);
}

const speechRate: Setting<number> = {
  isOffered: canChangeSpeechRate,
  get: () => Math.round(SoundSynthesis.getCurrentSpeechRate()),
  set: (tenths) => SoundSynthesis.adjustSpeechRate(tenths / 10),
};

const playbackRate: Setting<number> = {
  isOffered: () => !Device.isAndroid || Device.isAndroidChrome(),
  get: () => Math.round(SoundManager.getPlaybackRate() * 10),
  set: (tenths) => SoundManager.setPlaybackRate(tenths / 10),
};

function voice(language: string): Setting<string> {
  const ids = SoundSynthesis.getVoicesList(language).map(({ voiceURI }) => voiceURI);
  return {
    isOffered: () => Device.isNativeShell && Device.isIOS9orSuperiorVersion && ids.length > 0,
    // The voice that was chosen on another device may be missing here.
    get: () => ids.find((id) => id === SoundSynthesis.getPreferedVoice(language)) ?? ids[0]!,
    set: (id) => SoundSynthesis.setPreferedVoice(id, language),
  };
}

/** The two rates are in tenths of the normal speed. */
export const soundSettings = { speechRate, playbackRate, voice };
