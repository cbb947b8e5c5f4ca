import { CONST } from '../constants/Constants';
import { active } from './active';

// What the active course offers. All of it is read at the time of the call, so a course switch changes the answers.

const { EXAMS_APPS, SWITCH_APPS } = CONST;
const learned = () => active.LOCALIZED.LANGUAGE_ORIGINAL;

/** The codes of the interface languages, in the order of the record. */
export const getSupportedTranslation = (): string[] => active.LOCALIZED.TRANSLATION_AVAILABLE;

/** The same with one language put in another's place, at the end. */
export function getSupportedTranslationExtended(excluded?: string, added?: string): string[] {
  const offered = getSupportedTranslation();
  return excluded && added && offered.includes(excluded) ? [...offered.filter((code) => code !== excluded), added] : offered;
}

export const isLangInSupportedTranslation = (code: string): boolean => getSupportedTranslation().includes(code);
/** The course explains the learned language in that language itself. */
export const isMonoLingual = (): boolean => getSupportedTranslation().length === 0;
/** There is no interface language to choose. */
export const isLanguageFixed = (): boolean => getSupportedTranslation().length < 2;

/** In place of a language code, in the names of a monolingual course's files. */
export const getOnlyTranslation = (): string => SWITCH_APPS.SINGLE_TRANSLATION;
export const getFirstTranslationAvailable = (): string => getSupportedTranslation()[0] ?? getOnlyTranslation();
/** The language that the course's content is in, as files, digests and category names know it. */
export const getContentTranslation = (): string =>
  // The container course can start with the strings of no language; its content always is in one.
  isMonoLingual() || active.translationLoaded === getOnlyTranslation() ? getFirstTranslationAvailable() : active.translationLoaded!;

export const isSpecificTypeVersion = (): boolean => active.LOCALIZED.TYPE_VERSION !== null;

export const isDravo = (): boolean => active.LOCALIZED.TYPE_VERSION === EXAMS_APPS.DRAVO_STR;
export const isDravi = (): boolean => active.LOCALIZED.TYPE_VERSION === EXAMS_APPS.DRAVI_STR;

export function getExamApp(): 0 | 1 | 2 {
  if (isDravo()) return EXAMS_APPS.DRAVO;
  return isDravi() ? EXAMS_APPS.DRAVI : EXAMS_APPS.NONE;
}
export const isExam = (): boolean => getExamApp() !== EXAMS_APPS.NONE;

export const isContainerApp = (): boolean => active.LOCALIZED.CONTAINER_APP;
export const isHostedApp = (): boolean => active.LOCALIZED.HOSTED_APP;
/** The content of the course always ships with the build. */
export const isEitherLiteContainerOrHostedApp = (): boolean => active.LOCALIZED.LITE_VERSION && (isContainerApp() || isHostedApp());
export const isBrandingApp = (): boolean => active.LOCALIZED.IS_BRANDING_APP;
export const hasLevelTest = (): boolean => active.LOCALIZED.HAS_LEVEL_TEST;

export const isWordReferenceAvailable = (code: string): boolean =>
  learned() !== 'cn' && active.LOCALIZED.WORDREFERENCE_AVAILABILITY.includes(code);
export const isBilingualDictionaryAvailable = (): boolean => ['cn', 'ru'].includes(learned());
export const isTatoebaSupported = (): boolean => learned() !== 'cn';
/** The cards carry a transcript in Latin letters. */
export const doesLangHaveTranscript = (): boolean => ['ru', 'cn', 'jp', 'ko', 'ar'].includes(learned());

/** From this version on, that browser has no SQL storage of its own. */
export const getChromeVersionNoWebSQL = (): number => CONST.CHROME_NO_WEB_SQL_VERSION;
