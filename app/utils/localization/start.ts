import { Util } from '../base/Util';
import { Device } from '../device/Device';
import { active } from './active';
import { chooseLanguage } from './chooseLanguage';
import { loadShippedLocalized } from './courseRecord';
import { appendOriginalLangToBody } from './page';
import { savedLanguage } from './savedLanguage';
import { loadTranslation } from './strings';

/** The first two letters of the system's language; empty when there is none. */
export const getNavigatorLang = (): string => (globalThis.navigator?.language ?? '').slice(0, 2);

/** Reads the build's course and loads the interface language to start in. Can be called again when it has failed. */
export async function init(): Promise<void> {
  await loadShippedLocalized();
  appendOriginalLangToBody();
  const wishes = { saved: savedLanguage.get(), address: Util.getParameterByName('translation'), system: getNavigatorLang() };
  const { load, save } = chooseLanguage(active.LOCALIZED, wishes, {
    isWebPlatform: Device.isWebPlatform,
    isIOS: Device.getPlatform() === 'ios',
  });
  await loadTranslation(load, true, save);
}
