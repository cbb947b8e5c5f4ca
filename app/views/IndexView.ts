import { loadingTemplate } from '../../templates/shell/loadingTemplate';
import { View } from './View';

/** Home. */
export class IndexView extends View {
  static override readonly panel = 'index';

  prepare(): void {
    this.partialRefresh();
  }

  override partialRefresh(): void {
    this.renderHeader({ left: 'none' });
    this.draw(loadingTemplate());
  }
}
