import '../../../style/road.css';
import { PowerManagementUtil } from '../../utils/native/PowerManagementUtil';
import { RoadView } from '../../views/road/RoadView';
import { AppView } from '../../views/shell/AppView';
import type { Handlers } from '../families';

function open(doPlay: boolean): void {
  const view = new RoadView({ doPlay });
  view.on('showing', () => void PowerManagementUtil.acquire());
  view.on('quit', () => void PowerManagementUtil.release());
  AppView.open(view, { confirmBeforeQuit: true });
}

function roadPlay(): void {
  if (AppView.currentView instanceof RoadView) {
    // No page changes, so what was asked for this move must not decide the next one.
    AppView.takeNextTransition();
    AppView.currentView.playAndUpdateSchedule();
  } else open(true);
}

export const handlers: Handlers<'road'> = { road: () => open(false), roadPlay };
