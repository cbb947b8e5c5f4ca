import { storage } from '../../platform/storage';
import { Logger } from '../base/Logger';

type Value = string | boolean | null;

const FIRST_LAUNCH = 'ZORV.firstLaunch';
const COURSE = 'ZORV.LNG.LANGUAGE_CURRENT_ORIGINAL';
const TRANSLATION = 'ZORV.LNG.LANGUAGE_TRANSLATION';
const FONT_SIZE = 'ZORV.DISPLAY.fontSize';
const CONTENT_VERSION = 'ZORV.contentVersion';
const CONTENT_RELOAD = 'ZORV.contentReloadScheduled';
const SOUND_PACKS = 'ZORV.soundPacks';

const translationKey = (courseId: string) => `${TRANSLATION}_${courseId.replace(/-lite$/, '')}`;
const soundsKey = (courseId?: string) => (courseId ? `ZORV.soundsVersion_${courseId}` : 'ZORV.soundsVersion');
const courseKey = (name: string, courseId: string) => `ZORV.${courseId}.${name}`;

function getText(key: string): string | null {
  const value = LocalParams.getParam(key);
  return typeof value === 'string' && value ? value : null;
}

function soundPacks(): Record<string, boolean> {
  try {
    const packs = JSON.parse(getText(SOUND_PACKS) ?? '{}');
    return packs instanceof Object && !Array.isArray(packs) ? packs : {};
  } catch {
    return {};
  }
}

/** Settings of this device and this installation. They are never synced; settings that follow the learner are variables. */
export const LocalParams = {
  /** The style sheets take the chosen font size from the root element. */
  init(): void {
    const size = LocalParams.getFontSize();
    if (size) document.documentElement.dataset.fontsize = size;
  },

  /** "true", "false" and "null" come back as values, everything else as text, numbers too. */
  getParam(key: string): Value {
    const text = storage.get(key);
    if (text === 'true' || text === 'false') return text === 'true';
    return text === 'null' ? null : text;
  },
  setParam: (key: string, value: Value | number) => storage.set(key, String(value)),
  removeParam(key: string): void {
    Logger.debug(`REMOVE PARAM: ${key}`);
    storage.remove(key);
  },

  getAppSpecificParam: (name: string, courseId: string) => LocalParams.getParam(courseKey(name, courseId)),
  setAppSpecificParam: (name: string, courseId: string, value: Value | number) => LocalParams.setParam(courseKey(name, courseId), value),
  removeAppSpecificParam: (name: string, courseId: string) => LocalParams.removeParam(courseKey(name, courseId)),

  isFirstLaunch: () => LocalParams.getParam(FIRST_LAUNCH) !== false,
  setFirstLaunch: (value: Value) => LocalParams.setParam(FIRST_LAUNCH, value),
  /** Screenshots are being taken: the app starts without its wizard. */
  isTakingScreenshots: () => Boolean(LocalParams.getParam('taking-screenshots')),

  /** Id of the course that is learnt on this device. */
  getUserCurrentLeaningLang: () => getText(COURSE),
  setUserCurrentLeaningLang: (courseId: string) => LocalParams.setParam(COURSE, courseId),

  /** The interface language for a course, else the one that was chosen last for any. */
  getUserTranslationLang: (courseId?: string) => (courseId && getText(translationKey(courseId))) || getText(TRANSLATION),
  setUserTranslationLang(language: string, courseId?: string): void {
    if (courseId) LocalParams.setParam(translationKey(courseId), language);
    LocalParams.setParam(TRANSLATION, language);
  },

  getFontSize: () => getText(FONT_SIZE),
  setFontSize: (size: number) => LocalParams.setParam(FONT_SIZE, size),

  /** Version of the content that the local database holds. */
  getContentVersionNumber: () => getText(CONTENT_VERSION),
  setContentVersionNumber: (version: string) => LocalParams.setParam(CONTENT_VERSION, version),

  /** Asks the next start of the database to load the course anew. */
  scheduleContentReload: () => LocalParams.setParam(CONTENT_RELOAD, true),
  unScheduleContentReload: () => LocalParams.setParam(CONTENT_RELOAD, false),
  getContentReloadScheduled: () => LocalParams.getParam(CONTENT_RELOAD),

  /** One key a course and one for none; neither stands in for the other. */
  getSoundsVersionNumber: (courseId?: string) => getText(soundsKey(courseId)),
  setSoundsVersionNumber: (version: string, courseId?: string) => LocalParams.setParam(soundsKey(courseId), version),

  isSoundPackDownloaded: (packId: string) => soundPacks()[packId] === true,
  setSoundPackDownloaded: (packId: string) => LocalParams.setParam(SOUND_PACKS, JSON.stringify({ ...soundPacks(), [packId]: true })),

  // Settings that are variables now. What an older version left here counts until the variable is set.
  isLocalNotificationActivated: () => LocalParams.getParam('ZORV.PUSH.activated'),
  displayLearningStackOptions: () => LocalParams.getParam('ZORV.learningstack.displayOptions'),
};
