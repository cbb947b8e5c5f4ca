import { Localization } from '../../localization/Localization';
import { STR } from '../../localization/STR';
import { upperFirst } from './upperFirst';

// Names and codes of the learned language and of the one it is explained in. A name that the string table lacks is undefined.

const learned = () => Localization.LOCALIZED.LANGUAGE_ORIGINAL;

/** Short name of a language or of a course. */
export const getLanguageName = (code: string): string | undefined => STR[`LngName_${code}`];
const getLongName = (code: string): string | undefined => STR[`LngNameLong_${code}`];

export const getOriginalLanguageName = () => getLanguageName(learned());
export const getOriginalLongLanguageName = () => getLongName(learned());
export const getTranslationLanguageName = () => getLanguageName(get_translationLngCode());

/** The long name of the course's variant if it has one, else that of the language. */
export const getOriginalLongLanguageNameWithTypeVersion = () =>
  getLongName(Localization.getGeneralAppVersion()) || getOriginalLongLanguageName();

/** Long name of any course, else the short one of its language. */
export const getAppFullNameLabel = (course: string, language: string) => getLongName(course) || getLanguageName(language);

export const get_originalLngName = getOriginalLanguageName;
export const get_originalLngNameUpper = () => upperFirst(getOriginalLanguageName());
export const get_originalLongLngName = getOriginalLongLanguageName;
export const get_translationLngName = getTranslationLanguageName;
export const get_translationLngNameUpper = () => upperFirst(getTranslationLanguageName());
export const get_originalLngCode = learned;
export const get_translationLngCode = (): string => Localization.getLoadedTranslationLang() ?? '';

/** Name of the course with its variant. */
export const get_originalNamePlusVersionType = () => getLanguageName(Localization.getGeneralAppVersion());

/** The exam that the course prepares for, such as "DRAVO"; empty for other courses. */
export const get_shortExamVersionType = (): string => (Localization.isExam() ? `${Localization.LOCALIZED.TYPE_VERSION}`.toUpperCase() : '');
