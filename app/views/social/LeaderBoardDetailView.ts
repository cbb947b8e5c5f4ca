import { leaderboardDetailViewTemplate } from '../../../templates/social/leaderboardDetailViewTemplate';
import { Localization } from '../../utils/localization/Localization';
import { rankingPath, readRanking } from './ranking';
import { ScoreboardView } from './ScoreboardView';

/** The best ten of the course by one metric. */
export class LeaderBoardDetailView extends ScoreboardView<{ metric: string }> {
  static override readonly panel = 'leaderboard-detail';

  protected readonly path = rankingPath(Localization.getGeneralAppVersion(), this.options.metric);

  protected template(rows: unknown[]) {
    const { metric } = this.options;
    return leaderboardDetailViewTemplate(metric, readRanking(rows, metric));
  }
}
