import { html, nothing } from 'lit-html';
import { fillPlaces } from '../../app/utils/base/fillPlaces';
import { DynValues } from '../../app/utils/database/DynValues';
import { STR } from '../../app/utils/localization/STR';
import { DynSTR } from '../../app/utils/placeholders/DynSTR';
import { wizardShown } from '../../app/utils/variables/wizardShown';
import { learnedLanguage } from '../commons/learnedLanguage';

/** From here on the learner hears that it need not all be done at once. */
const MANY_TO_REVIEW = 50;

function whatToDo(nbCardKnown: number, toReview: number) {
  const nbCardToReview = DynValues.getNbCardsToReviewLimitedStr(toReview);
  const isReview = DynValues.isDoReview(toReview);
  if (isReview && toReview >= MANY_TO_REVIEW) return fillPlaces(STR.messageHomeLotToReview, { nbCardToReview });
  if (isReview) return fillPlaces(STR.messageHomeNbKnown + STR.messageHomeNbToReview, { nbCardKnown, nbCardToReview });
  const next = toReview ? STR.messageHomeReviewedEnough : STR.messageHomeNoReview;
  return fillPlaces(STR.messageHomeNbKnown + next, { nbCardKnown, nbCardToReview: toReview });
}

/** The link to the start wizard is emptied once the learner is past it. */
const withoutInvitation = () => (wizardShown.get() ? { 'wizard-invitation': '' } : {});

/** The video is a frame, which no text may hold: it follows a text that has a place for it. */
const welcome = (withVideo: boolean) => html`
  ${fillPlaces(STR.messageHomeFirstLaunch, { originalLngName: DynSTR.getOriginalLongLanguageName(), ...withoutInvitation() })}
  ${withVideo && STR.messageHomeFirstLaunch.includes('htmlVideoTutorial') ? DynSTR.get_htmlVideoTutorial() : nothing}`;

/** What home says to a learner who knows so many cards, with so many to review. */
export const homeMessage = (known: number, toReview: number, withVideo: boolean) =>
  known ? html`<p lang=${learnedLanguage()}>${STR.messageHomeGreeting}</p>${whatToDo(known, toReview)}` : welcome(withVideo);
