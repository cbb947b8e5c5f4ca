import { CONST } from '../../app/utils/constants/Constants';
import { Localization } from '../../app/utils/localization/Localization';

/** For the `lang` of texts in the language that the course teaches. */
export const learnedLanguage = (): string => CONST.getCodeLangSynthesis(Localization.LOCALIZED.LANGUAGE_ORIGINAL) ?? '';
