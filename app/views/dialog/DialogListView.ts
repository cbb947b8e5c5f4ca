/*
 * Fetches the dialog categories and draws them as one list, at the start and again at a partial
 * refresh, which draws nothing until the new list is there.
 */
import { dialogListViewTemplate } from '../../../templates/dialog/dialogListViewTemplate';
import { loadingTemplate } from '../../../templates/shell/loadingTemplate';
import { Categories } from '../../models/Categories';
import { CONST } from '../../utils/constants/Constants';
import { STR } from '../../utils/localization/STR';
import { View } from '../shell/View';

/** All dialogs of the course. */
export class DialogListView extends View {
  static override readonly panel = 'dialogList';

  readonly #categories = new Categories();

  async prepare(): Promise<void> {
    this.renderHeader({ title: STR.menuDialog });
    // A fetch that ends within the delay shows no spinner. The timer must be cleared on success
    // and on failure, or the spinner would later be drawn over the list.
    const spinner = setTimeout(() => this.draw(loadingTemplate()), CONST.MIN_PAGE_LOAD_SPINNER);
    await this.#renderDialogList().finally(() => clearTimeout(spinner));
  }

  /** A dialog may have been unlocked meanwhile. */
  override partialRefresh(): void {
    void this.#renderDialogList();
  }

  async #renderDialogList(): Promise<void> {
    await this.#categories.fetch('fetchDialog', { noProgress: true });
    this.draw(dialogListViewTemplate(this.#categories.models));
  }
}
