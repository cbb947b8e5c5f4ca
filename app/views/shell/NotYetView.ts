import { notYetTemplate } from '../../../templates/shell/notYetTemplate';
import { View } from './View';

/** Stands on the panel of a screen that the app does not have yet, so that no address leads nowhere. */
export class NotYetView extends View {
  /** `panel` is not fixed here: the view stands in for many. */
  static for(panel: string): NotYetView {
    return new (class extends NotYetView {
      static override readonly panel = panel;
    })({});
  }

  prepare(): void {
    this.partialRefresh();
  }

  override partialRefresh(): void {
    this.renderHeader({});
    this.draw(notYetTemplate());
  }
}
