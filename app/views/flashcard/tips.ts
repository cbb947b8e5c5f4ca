import { hashHistory } from '../../platform/hashHistory';
import { CONST } from '../../utils/constants/Constants';
import type { CardRecord } from '../../utils/database/cardClass';
import { STR } from '../../utils/localization/STR';
import { Tutorial } from '../../utils/social/Tutorial';
import type { StudyMode } from './Face';
import { isGraded } from './faceLayouts';

// When a card is worth a tip. `Tutorial` sees to it that each is shown once.

/** The learner looks at the card first. */
const DELAY_MS = 500;
const TOO_DIFFICULT = 'card_too_difficult';

/** Failed more than 70 times in 100, of at least four answers. */
export const checkIfCardIsTooDifficult = ({ reps, noCount }: Pick<CardRecord, 'reps' | 'noCount'>): boolean =>
  reps >= 4 && Math.round((noCount * 100) / reps) > 70;

/** `back` is the face that has just come up. */
export function offerTipsOnBack(back: Element, card: CardRecord, mode: StudyMode): void {
  const details = back.querySelector('.btn-details');
  if (details && isGraded(mode) && checkIfCardIsTooDifficult(card)) suggestSettingAside(details);
  const transcript = back.querySelector('.transcript');
  if (transcript && mode !== CONST.MODE_RECORD_COMPARE && !hashHistory.route().includes('startwizard')) explainTranscript(transcript);
}

function suggestSettingAside(target: Element): void {
  Tutorial.addTooltip(TOO_DIFFICULT, { target, content: STR.tooltipReviewTooDifficult, closesAt: 'nextCard' });
  Tutorial.showDelayedTooltip(TOO_DIFFICULT, DELAY_MS);
}

function explainTranscript(transcript: Element): void {
  if (Tutorial.isTooltipDisplayed('tooltipTranscriptAlphabet')) return;
  Tutorial.prepareTranscriptAlphabetExplanationTooltip(transcript);
  Tutorial.showDelayedTooltip('tooltipTranscriptAlphabet', DELAY_MS);
}

/** The device's voice may read it badly. */
export function offerTipOnExample(example: Element): void {
  Tutorial.prepareTTSOnExamplesTooltip(example);
  Tutorial.showDelayedTooltip('tts_fail_on_examples', DELAY_MS);
}
