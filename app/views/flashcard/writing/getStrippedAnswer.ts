import { Util } from '../../../utils/base/Util';
import { CONST } from '../../../utils/constants/Constants';
import type { CardRecord } from '../../../utils/database/cardClass';
import { AND_SIGN, SMALLER_SIGN } from '../../../utils/database/learnersHtml';
import { Localization } from '../../../utils/localization/Localization';

export type WrittenCard = Pick<CardRecord, 'original' | 'trans_original'>;

/** With the blanks around them. */
const SIGNS_NOT_WRITTEN = new RegExp(` *(?:(?:${SMALLER_SIGN}|${AND_SIGN}|[&<>\\u00a0]) *)+`, 'g');

/** The text that the learner is to build, character for character. Chinese is written in its transcription. */
export function getStrippedAnswer({ original, trans_original }: WrittenCard): string {
  const isChinese = Localization.LOCALIZED.LANGUAGE_ORIGINAL === CONST.AVAILABLE_LANGUAGES.CHINESE;
  const text = isChinese ? trans_original : original;
  return Util.cleanCardForWritingMode(text, { removeBrackets: true, leaveLanguageCodes: true }).replace(SIGNS_NOT_WRITTEN, ' ').trim();
}
