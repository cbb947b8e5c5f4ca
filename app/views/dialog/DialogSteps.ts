/*
 * Draws the menu first, then uses the learner's time on it to fetch the picture of the dialog's
 * first line ahead.
 */
import { dialogStepsViewTemplate } from '../../../templates/dialog/dialogStepsViewTemplate';
import { Cards } from '../../models/Cards';
import { STR } from '../../utils/localization/STR';
import { View } from '../shell/View';
import { prefetchPicture } from './DialogPictures';
import type { DialogOptions } from './steps';

/** The menu of a dialog's steps. */
export class DialogSteps extends View<DialogOptions> {
  static override readonly panel = 'dialogSteps';

  async prepare(): Promise<void> {
    this.renderHeader({ title: STR.Steps });
    this.draw(dialogStepsViewTemplate(this.options));
    const cards = new Cards();
    // One card is enough for that picture; a dialog without lines gives undefined, which
    // `prefetchPicture` ignores.
    await cards.fetch('fromCategory', { categoryParentId: this.options.dialogId, categoryType: 'dialog', max: 1 });
    prefetchPicture(cards.models[0]);
  }
}
