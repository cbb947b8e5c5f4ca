import '../../../style/learn.css';
import { hashHistory } from '../../platform/hashHistory';
import { CONST } from '../../utils/constants/Constants';
import { ChangeLevelView } from '../../views/learn/ChangeLevelView';
import { LearningStackView } from '../../views/learn/LearningStackView';
import { LearnView } from '../../views/learn/LearnView';
import { lastStack } from '../../views/learn/lastStack';
import { AppView } from '../../views/shell/AppView';
import type { AnyView } from '../../views/shell/View';
import type { Handlers } from '../families';
import { navigate } from '../navigate';
import { findRoute } from '../routes';

// The way from the choice of cards through the learning steps to the end of the session.

const { MODE_DIALOG_END, FETCH_MODES } = CONST;

function fetchMode(categoryId = 'none') {
  if (categoryId === 'none') return FETCH_MODES.FETCH_CARDS_TO_LEARN;
  return categoryId === CONST.COMMON_CLASSES_CARDS_IN_PAGE.LEARN_PAGE_CARDS
    ? FETCH_MODES.FETCH_CARDS_TO_LEARN_FROM_PAGE
    : FETCH_MODES.FETCH_CARDS_TO_LEARN_FROM_CATEGORY;
}

function learningstack(categoryId?: string, initiator?: string): void {
  const view = new LearningStackView({ mode: fetchMode(categoryId), id: categoryId, initiator });
  // On the way back, the kept stack may be that of another category than the address names.
  AppView.open(view, { isConsiderOptions: categoryId !== undefined, viewOptions: { id: categoryId } });
}

function changelevel(): void {
  const view = new ChangeLevelView({});
  view.listenTo(view.levelList, 'levelChanged', () => {
    // The learner may have gone on while the level was stored.
    if (AppView.currentView === view) navigate('learn/stack/none/levelChanged', { reload: true });
  });
  AppView.open(view);
}

/** All steps share two panels: on the way back, the kept screen may be that of another step. */
export function openStep(view: AnyView, confirmBeforeQuit = true): void {
  AppView.open(view, { confirmBeforeQuit, currentUrl: hashHistory.route(), isConsiderOptions: true, viewOptions: view.options });
}

/** The menu of steps asks before it is left; the end of a session does not. */
const openLearnView = (step: string, ignoreSteps: string, finished = false): void =>
  openStep(new LearnView({ step, finished, ignoreSteps }), !finished);

/** A reload has lost the list of the session. The stack that it began with has its cards still. */
export function returnToStack(): void {
  const address = lastStack.address();
  hashHistory.rename(address);
  learningstack(...findRoute(address)!.args);
}

export const handlers: Handlers<'learn'> = {
  learningstack,
  changelevel,
  learn: (step = '', value) => openLearnView(step, 'none', value === MODE_DIALOG_END),
  learnStepsWithIgnoreList: (step = '', ignoreSteps = 'none') => openLearnView(step, ignoreSteps),
};
