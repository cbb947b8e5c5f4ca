import { leaderboardsListViewTemplate } from '../../../templates/social/leaderboardsListViewTemplate';
import { ScoreboardView } from './ScoreboardView';

/** The metrics by which the server ranks the learners. */
export class LeaderboardsListView extends ScoreboardView {
  static override readonly panel = 'leaderboards-list';

  protected readonly path = 'leaderboard-metrics';

  protected template(metrics: unknown[]) {
    return leaderboardsListViewTemplate(metrics.map(String));
  }
}
