import { CONST } from '../../utils/constants/Constants';
import { Localization } from '../../utils/localization/Localization';
import { fillText, STR } from '../../utils/localization/STR';
import { DynSTR } from '../../utils/placeholders/DynSTR';
import { CachedVariable } from '../../utils/variables/CachedVariable';

/** Says that a card only has to be understood. */
export const recognitionNotice = (): string =>
  fillText(STR.recognitionCardMsg, { ORIG: DynSTR.get_originalLngNameUpper() ?? '', TRANS: DynSTR.get_translationLngNameUpper() ?? '' });

export const areTranscriptsShown = (): boolean =>
  Localization.doesLangHaveTranscript() && CachedVariable.get(CONST.VARIABLE.TRANSCRIPTION_ENABLED) !== false;
