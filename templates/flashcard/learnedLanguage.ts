import { CONST } from '../../app/utils/Constants';
import { Localization } from '../../app/utils/Localization';

/** For the `lang` of texts in the language that the course teaches. */
export const learnedLanguage = (): string => CONST.getCodeLangSynthesis(Localization.LOCALIZED.LANGUAGE_ORIGINAL) ?? '';
