// The level test has the cards of a lesson.
import '../../../style/flashcard.css';
import '../../../style/wizard.css';
import { Session } from '../../utils/learning/Session';
import { AppView } from '../../views/shell/AppView';
import { LearningObjectiveView } from '../../views/wizard/LearningObjectiveView';
import { StartWizardView, type WizardOptions } from '../../views/wizard/StartWizardView';
import type { Handlers } from '../families';

const toLevel = (text = '') => Number.parseInt(text, 10) || 0;

/** No page comes back as it was kept: the language, the course and the answers may be others by then. */
function openPage(options: WizardOptions): void {
  AppView.reloadPage('startWizard');
  AppView.open(new StartWizardView(options));
}

function learningObjective(): void {
  AppView.reloadPage('learningObjective');
  AppView.open(new LearningObjectiveView({ actions: Session.getNextActions() }));
}

export const handlers: Handlers<'wizard'> = {
  startwizard: (step, end, url) => openPage({ step: toLevel(step), end: toLevel(end), url }),
  startwizardOption: (step, type) => openPage({ step: toLevel(step), type }),
  startWizardPage: (page) => openPage({ page }),
  learningObjective,
};
