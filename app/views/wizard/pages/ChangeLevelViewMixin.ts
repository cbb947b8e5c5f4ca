import { render } from 'lit-html';
import { levelListTemplate } from '../../../../templates/commons/levelListTemplate';
import { Variable } from '../../../utils/variables/Variable';
import { ChangeLevelBaseMixin } from '../../commons/ChangeLevelBaseMixin';
import { PageMixin } from '../PageMixin';

/** The list of levels. A choice moves on. */
export class ChangeLevelViewMixin extends PageMixin {
  static override readonly marker = 'levelChoice';

  readonly #list = new ChangeLevelBaseMixin();

  override prepare(): Promise<void> {
    this.listenTo(this.#list, 'levelChanged', () => void this.#onLevelChanged());
    return this.#list.prepareChangeLevelView();
  }

  override render(): void {
    const place = this.find('.levelChoice');
    if (place) render(levelListTemplate(this.#list), place);
  }

  async #onLevelChanged(): Promise<void> {
    this.render();
    // The store has logged a failure, which must not keep the learner here.
    await Variable.setLearningStackOptionsDisplayed(false).catch(() => {});
    await this.view.nextStep();
  }
}
