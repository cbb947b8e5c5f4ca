import { hashHistory } from '../platform/hashHistory';
import { AccountManager } from '../utils/account/AccountManager';
import { Logger } from '../utils/base/Logger';
import { ZORV } from '../utils/base/ZORV';
import { CONST } from '../utils/constants/Constants';
import type { LearningStep } from '../utils/constants/steps';
import { DBDAO } from '../utils/database/DBDAO';
import { Session } from '../utils/learning/Session';
import { FlashcardView } from '../views/flashcard/FlashcardView';
import { ImageFlashcardView } from '../views/flashcard/ImageFlashcardView';
import { ImageWritingFlashcardView } from '../views/flashcard/ImageWritingFlashcardView';
import { RecordCompareFlashcardView } from '../views/flashcard/RecordCompareFlashcardView';
import { WritingFlashcardView } from '../views/flashcard/WritingFlashcardView';
import { LearningStackView } from '../views/learn/LearningStackView';
import { LearnView } from '../views/learn/LearnView';
import { AppView } from '../views/shell/AppView';

// The way from the choice of cards through the learning steps to the end of the session. The addresses hold all there is to know of it.

const { MODE_RECORD_COMPARE, MODE_WRITE, MODE_LEARNTO, MODE_EVALUATION, MODE_REVIEW, MODE_DIALOG_END, FETCH_MODES } = CONST;

function fetchMode(categoryId = 'none') {
  if (categoryId === 'none') return FETCH_MODES.FETCH_CARDS_TO_LEARN;
  return categoryId === CONST.COMMON_CLASSES_CARDS_IN_PAGE.LEARN_PAGE_CARDS
    ? FETCH_MODES.FETCH_CARDS_TO_LEARN_FROM_PAGE
    : FETCH_MODES.FETCH_CARDS_TO_LEARN_FROM_CATEGORY;
}

export function learningstack(categoryId?: string, initiator?: string): void {
  const view = new LearningStackView({ mode: fetchMode(categoryId), id: categoryId, initiator });
  // On the way back, the kept stack may be that of another category than the address names.
  AppView.open(view, { isConsiderOptions: categoryId !== undefined, viewOptions: { id: categoryId } });
}

/** All steps share two panels: on the way back, the kept screen may be that of another step. */
function openStep(view: LearnView | FlashcardView, confirmBeforeQuit = true): void {
  AppView.open(view, { confirmBeforeQuit, currentUrl: hashHistory.route(), isConsiderOptions: true, viewOptions: view.options });
}

/** The menu of steps asks before it is left; the end of a session does not. */
const openLearnView = (step: string, ignoreSteps: string, finished = false): void =>
  openStep(new LearnView({ step, finished, ignoreSteps }), !finished);

export const learnStepsWithIgnoreList = (step = '', ignoreSteps = 'none'): void => openLearnView(step, ignoreSteps);

/** "none", "3" or "1:3" */
const isIgnoreList = (text = ''): boolean => /^(none|\d+|.*:.*)$/.test(text);

export function learn(step = '', value?: string): void {
  if (isIgnoreList(value)) flashcard(step, value);
  else openLearnView(step, 'none', value === MODE_DIALOG_END);
}

function flashcardView(mode: string): typeof FlashcardView {
  if (mode === MODE_RECORD_COMPARE) return RecordCompareFlashcardView;
  if (mode === MODE_WRITE) return WritingFlashcardView;
  if (mode === MODE_EVALUATION || mode === MODE_REVIEW) return ImageWritingFlashcardView;
  return mode === MODE_LEARNTO && DBDAO.isImagesEnabled() ? ImageFlashcardView : FlashcardView;
}

/** A reload has lost the list of the session. The stack has its cards still. */
function returnToStack(): void {
  hashHistory.rename('learn/stack');
  learningstack();
}

function openFlashcardView(mode: string, ignoreSteps?: string): void {
  // An address can name any mode; the screen copes with that.
  const view = new (flashcardView(mode))({ mode: mode as LearningStep, ignoreSteps });
  view.on('finish', (done) => void goToNextLearningStep(done.mode, done.ignoreStepsList));
  view.on('showDetails', (cardId) => ZORV.trigger('gotoURL', `card/${cardId}`));
  openStep(view);
}

export function flashcard(mode = '', ignoreSteps?: string): void {
  if (mode === MODE_REVIEW || Session.getCardsToLearn()) openFlashcardView(mode, ignoreSteps);
  else returnToStack();
}

export async function goToNextLearningStep(mode: string, ignoreSteps: string): Promise<void> {
  if (mode === MODE_EVALUATION || mode === MODE_REVIEW) {
    await AccountManager.syncWithAccount(true).catch((error) => Logger.error(`The session ends without a sync: ${error}`));
    ZORV.trigger('gotoURL', `learn/${mode}/finished`);
  } else ZORV.trigger('gotoURL', `learn/steps/${CONST.getNextLearningStepWithRestrictions(mode, ignoreSteps)}/${ignoreSteps}`);
}
