import { changeLevelTemplate } from '../../../templates/learn/changeLevelTemplate';
import { hashHistory } from '../../platform/hashHistory';
import { ZORV } from '../../utils/base/ZORV';
import { Session } from '../../utils/learning/Session';
import { STR } from '../../utils/localization/STR';
import { ChangeLevelBaseMixin } from '../commons/ChangeLevelBaseMixin';
import { showCurrentLevel } from '../commons/showCurrentLevel';
import { View } from '../shell/View';

/** Choosing the level at which new cards start. */
export class ChangeLevelView extends View {
  static override readonly panel = 'changeLevel';

  override readonly showAfterRender = true;
  readonly levelList = new ChangeLevelBaseMixin();

  async prepare(): Promise<void> {
    this.renderHeader({ title: STR.changeLevel });
    this.draw(changeLevelTemplate(this));
    await this.levelList.prepareChangeLevelView();
    this.draw(changeLevelTemplate(this));
  }

  /** The objective, the level and the progress may all be others by now. */
  override partialRefresh(): void {
    void this.prepare();
  }

  override takePlace(): void {
    super.takePlace();
    showCurrentLevel(this.el);
  }

  changeLearningObjective(): void {
    Session.setNextActions([{ caption: STR.Save, fn: hashHistory.back }]);
    ZORV.trigger('gotoURL', 'learningObjective');
  }
}
