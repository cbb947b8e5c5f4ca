/*
 * Runs the card steps of a learning session. The mode in the address picks the view class, and a
 * step opens when it has cards to work on; otherwise the learner lands on the stack. When the view
 * finishes, its mode decides between the results and the menu of the next step.
 */
import '../../../style/flashcard.css';
import { AccountManager } from '../../utils/account/AccountManager';
import { Logger } from '../../utils/base/Logger';
import { ZORV } from '../../utils/base/ZORV';
import { CONST } from '../../utils/constants/Constants';
import type { LearningStep } from '../../utils/constants/steps';
import { DBDAO } from '../../utils/database/DBDAO';
import { Session } from '../../utils/learning/Session';
import { FlashcardView } from '../../views/flashcard/FlashcardView';
import { ImageFlashcardView } from '../../views/flashcard/ImageFlashcardView';
import { ImageWritingFlashcardView } from '../../views/flashcard/ImageWritingFlashcardView';
import { RecordCompareFlashcardView } from '../../views/flashcard/RecordCompareFlashcardView';
import { WritingFlashcardView } from '../../views/flashcard/WritingFlashcardView';
import { AppView } from '../../views/shell/AppView';
import type { Handlers } from '../families';
import { openStep, returnToStack } from './learn';

const { MODE_RECORD_COMPARE, MODE_WRITE, MODE_LEARNTO, MODE_EVALUATION, MODE_REVIEW } = CONST;

/**
 * Answers the class, not a view, so that isKept can ask about a kept screen without building one.
 * An unknown mode gets the plain FlashcardView, as does MODE_LEARNTO when images are off.
 */
function flashcardView(mode: string): typeof FlashcardView {
  if (mode === MODE_RECORD_COMPARE) return RecordCompareFlashcardView;
  if (mode === MODE_WRITE) return WritingFlashcardView;
  if (mode === MODE_EVALUATION || mode === MODE_REVIEW) return ImageWritingFlashcardView;
  return mode === MODE_LEARNTO && DBDAO.isImagesEnabled() ? ImageFlashcardView : FlashcardView;
}

function openFlashcardView(mode: string, ignoreSteps?: string): void {
  // An address can name any mode; the screen copes with that.
  const view = new (flashcardView(mode))({ mode: mode as LearningStep, ignoreSteps });
  view.on('finish', (done) => void goToNextLearningStep(done.mode, done.ignoreStepsList));
  view.on('showDetails', (cardId) => ZORV.trigger('gotoURL', `card/${cardId}`));
  openStep(view);
}

/** A step that the learner comes back to has its own cards, whichever list another screen has opened since. */
const isKept = (mode: string, ignoreSteps?: string): boolean =>
  AppView.isViewReusable(flashcardView(mode), { isConsiderOptions: true, viewOptions: { mode, ignoreSteps } });

function flashcard(mode = '', ignoreSteps?: string): void {
  // Review opens even without a list from the session. For other modes a missing or empty list
  // counts as none, and then a kept screen is the last chance before the stack.
  if (mode === MODE_REVIEW || Session.getCardsToLearn()?.models.length || isKept(mode, ignoreSteps)) openFlashcardView(mode, ignoreSteps);
  else returnToStack();
}

/** Answers whether the results are to follow. */
const syncSession = (): Promise<boolean> =>
  AccountManager.syncWithAccount(true).catch((error) => {
    Logger.error(`The session ends without a sync: ${error}`);
    // A failed sync still answers true, so the learner gets to the results.
    return true;
  });

async function goToNextLearningStep(mode: string, ignoreSteps: string): Promise<void> {
  if (mode === MODE_EVALUATION || mode === MODE_REVIEW) {
    // When the sync answers false, nothing is opened from here.
    if (await syncSession()) ZORV.trigger('gotoURL', `learn/${mode}/finished`);
  } else ZORV.trigger('gotoURL', `learn/steps/${CONST.getNextLearningStepWithRestrictions(mode, ignoreSteps)}/${ignoreSteps}`);
}

export const handlers: Handlers<'flashcard'> = { flashcard };
