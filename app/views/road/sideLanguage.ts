import type { CardSide } from '../../models/CardFacts';
import { CONST } from '../../utils/constants/Constants';
import { Localization } from '../../utils/localization/Localization';
import { STR } from '../../utils/localization/STR';

type LanguageType = CardSide['languageType'];

/** The language that a side of a card is in: the learned one, or that of the interface. */
export const sideLanguage = {
  code: (type: LanguageType): string =>
    type === CONST.LANGUAGE_TYPE.ORIGINAL ? Localization.LOCALIZED.LANGUAGE_ORIGINAL : `${Localization.getLoadedTranslationLang()}`,

  name: (type: LanguageType): string => STR[`LngName_${sideLanguage.code(type)}`] ?? sideLanguage.code(type),
};
