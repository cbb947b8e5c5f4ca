import { setUsernameTemplate } from '../../../templates/social/setUsernameTemplate';
import { ZORV } from '../../utils/base/ZORV';
import { CONST } from '../../utils/constants/Constants';
import { STR } from '../../utils/localization/STR';
import { CachedVariable } from '../../utils/variables/CachedVariable';
import { VariableScope } from '../../utils/variables/VariableScope';
import { Saving } from '../card/Saving';
import { AppView } from '../shell/AppView';
import { View } from '../shell/View';

/** The name under which the scoreboards show the learner. */
export class SelectUserNameView extends View {
  static override readonly panel = 'set-username';

  name = `${CachedVariable.get(CONST.VARIABLE.FIRST_NAME) ?? ''}`;
  isNameMissing = false;
  readonly saving = new Saving(() => this.#draw());

  prepare(): void {
    this.renderHeader({ title: STR.selectUserNameHeader });
    this.#draw();
  }

  setName(name: string): void {
    this.name = name;
    this.isNameMissing = false;
    this.#draw();
  }

  async addName(): Promise<void> {
    this.isNameMissing = !this.name;
    this.#draw();
    const store = () => CachedVariable.set(CONST.VARIABLE.LEADERBOARD_NAME, this.name, VariableScope.USER_SCOPE);
    if (this.isNameMissing || !(await this.saving.run(store))) return;
    AppView.reloadPage(SelectUserNameView.panel);
    if (AppView.currentView === this) ZORV.trigger('gotoURL', 'leaderBoards');
  }

  #draw(): void {
    this.draw(setUsernameTemplate(this));
  }
}
