import { statisticTemplate } from '../../../templates/progress/statisticTemplate';
import { STR } from '../../utils/localization/STR';
import { View } from '../shell/View';

/** The menu of the statistics screens. */
export class StatisticView extends View {
  static override readonly panel = 'statistic';

  prepare(): void {
    this.renderHeader({ title: STR.StatisticsCat });
    this.draw(statisticTemplate());
  }
}
