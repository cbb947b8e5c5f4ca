import { Cards } from '../../../models/Cards';
import { Level } from '../../../models/Level';
import { CONST } from '../../../utils/constants/Constants';
import { Variable } from '../../../utils/variables/Variable';
import { storeChoice } from '../../commons/storeChoice';
import { PageMixin } from '../PageMixin';
import { routeAfter } from '../wizardPath';
import { CARDS_PER_LEVEL, LevelTest } from './LevelTest';
import { LevelTestView } from './LevelTestView';

/** The page that finds the learner's level. Who leaves it early has changed nothing. */
export class LevelTestMixin extends PageMixin {
  static override readonly marker = 'levelTest';

  #test!: LevelTest;
  #screen?: LevelTestView;

  override async prepare(): Promise<void> {
    const cards = new Cards();
    await cards.fetch('levelTestCards', { cardCountPerLevel: CARDS_PER_LEVEL });
    this.#test = new LevelTest(cards.models);
    if (!this.#test.currentCard) this.#leadToList();
  }

  override render(): void {
    const options = { test: this.#test, onBack: () => this.view.goBackToApp(), onFound: () => void this.#finish() };
    this.#screen = new LevelTestView(options, this.view.el.id);
    this.#screen.prepare();
  }

  override shown(): void {
    this.#screen?.onAnimationEnd();
  }

  async #finish(): Promise<void> {
    // The store has logged a failure, which must not keep the learner here.
    await Variable.setLearningStackOptionsDisplayed(false).catch(() => {});
    if (await storeChoice(Level.setCurrentLevel(this.#test.level))) await this.view.nextStep();
    else this.#leadToList();
  }

  #leadToList(): void {
    this.view.goTo(routeAfter(CONST.WIZARD_STEPS.WIZARD_STEP_CHOOSE_LEVEL), { replace: true });
  }

  override close(): void {
    super.close();
    this.#screen?.close();
  }
}
