import { statDetailTemplate } from '../../../templates/progress/statDetailTemplate';
import { type Statistic, Statistics } from '../../models/Statistics';
import { STR } from '../../utils/localization/STR';
import { View } from '../shell/View';

/** A meter for each level, or for each category. */
export class StatDetailView extends View<{ mode: string }> {
  static override readonly panel = 'statDetail';

  /** Undefined while they load. */
  rows?: Statistic[];

  async prepare(): Promise<void> {
    this.renderHeader({ title: this.options.mode === 'byCategory' ? STR.byCategory : STR.byLevel });
    this.render();
    this.rows = await Statistics.fetch(this.options.mode);
    this.render();
    this.rows = await Statistics.computeValues(this.rows);
    this.render();
  }

  render(): void {
    this.draw(statDetailTemplate(this));
  }
}
