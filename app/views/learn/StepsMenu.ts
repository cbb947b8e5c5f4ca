import { stepsMenuTemplate } from '../../../templates/learn/stepsMenuTemplate';
import { clock } from '../../platform/clock';
import { CONST } from '../../utils/constants/Constants';
import { Session } from '../../utils/learning/Session';
import { STR } from '../../utils/localization/STR';
import { DialogBox } from '../shell/DialogBox';
import type { LearnFace } from './LearnFace';
import type { LearnView } from './LearnView';
import { lastStack } from './lastStack';

const { MODE_RECORD_COMPARE, MODE_LEARNTO, MODE_WRITE, MODE_EVALUATION } = CONST;
const cycle: string[] = [MODE_RECORD_COMPARE, MODE_LEARNTO, MODE_WRITE, MODE_EVALUATION];

/** A second tap on "No" would open the step that lies under the button. */
const REST_AFTER_QUESTION_MS = 1000;

const isStep = (route: string) => route.startsWith('learn/') && CONST.getLearningStepByUrl(route.split('/')[1] ?? '') !== undefined;

/** Says what comes next in a learning session. */
export class StepsMenu implements LearnFace {
  /** That of the address at first; the arrow keys choose another. */
  step: string;
  #restsUntilMs = 0;

  constructor(readonly view: LearnView) {
    this.step = view.options.step;
  }

  prepare(): void {
    this.view.bindKeys({
      ArrowUp: () => this.#move(-1),
      ArrowDown: () => this.#move(1),
      Enter: () => this.#startStep(),
      ' ': () => this.#startStep(),
    });
    this.refresh();
  }

  refresh(): void {
    this.view.renderHeader({ title: STR.LearningStepTitle });
    this.view.draw(stepsMenuTemplate(this));
  }

  /** The way back to the kept stack. After a reload none is kept, and the address has to name it. */
  get stackLink(): string {
    return Session.getCardsToLearn() ? '#learn/stack' : `#${lastStack.address()}`;
  }

  /** Whoever leaves for anything but a step is asked. */
  async beforeQuit(nextRoute: string): Promise<boolean> {
    if (isStep(nextRoute)) return true;
    const answer = await DialogBox.show({
      title: STR.askConfirmationLeavingLearningTitle,
      message: STR.askConfirmationLeavingLearningMsg,
      btnOK: STR.Yes,
      btnNO: STR.No,
      canDiscard: true,
    });
    this.#restsUntilMs = clock.now() + REST_AFTER_QUESTION_MS;
    return answer === 'ok';
  }

  /** Drops the taps that were meant for what stood there before. */
  holdWhileResting(tap: MouseEvent): void {
    if (clock.now() < this.#restsUntilMs) tap.preventDefault();
  }

  #move(by: 1 | -1): void {
    const index = cycle.includes(this.step) ? cycle.indexOf(this.step) : cycle.length - 1;
    this.step = cycle.at((index + by) % cycle.length)!;
    this.refresh();
  }

  #startStep(): void {
    this.view.el.querySelector<HTMLElement>('#btn-next-learn-step')?.click();
  }
}
