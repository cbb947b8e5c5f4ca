import '../../../style/social.css';
import { AppView } from '../../views/shell/AppView';
import { LeaderBoardDetailView } from '../../views/social/LeaderBoardDetailView';
import { LeaderboardsListView } from '../../views/social/LeaderboardsListView';
import { SelectUserNameView } from '../../views/social/SelectUserNameView';
import type { Handlers } from '../families';

/** On the way back, the kept ranking may be that of another metric. */
function leaderBoardDetail(metric = ''): void {
  AppView.open(new LeaderBoardDetailView({ metric }), { isConsiderOptions: true, viewOptions: { metric } });
}

export const handlers: Handlers<'social'> = {
  leaderboardsList: () => AppView.open(new LeaderboardsListView({})),
  leaderBoardDetail,
  selectUserName: () => AppView.open(new SelectUserNameView({})),
};
