/*
 * Opens the screens for the companion sites and the video tutorial. The two that go through
 * openKept can return to a view that is still there, while the others take the usual way through
 * AppView.open.
 */
import '../../../style/companions.css';
import { VideoTutorialView } from '../../views/companions/VideoTutorialView';
import { VivovudiAIView } from '../../views/companions/VivovudiAIView';
import { ZorvOnlineView } from '../../views/companions/ZorvOnlineView';
import { ZorvWebView } from '../../views/companions/ZorvWebView';
import { AppView } from '../../views/shell/AppView';
import type { AnyView } from '../../views/shell/View';
import type { Handlers } from '../families';

/** The kept view comes back on the way forward too: it knows where the learner was on the site. */
function openKept(view: AnyView): void {
  // An unsaid direction stands for the way back, so show may answer with the kept view instead of
  // the new one. The real direction has to return before changePage, or a way forward would move
  // like a way back.
  const { direction } = AppView.nextTransition;
  AppView.nextTransition.direction = undefined;
  const shown = AppView.show(view);
  AppView.nextTransition.direction = direction;
  void AppView.changePage(shown);
}

export const handlers: Handlers<'companions'> = {
  openZorvweb: () => openKept(new ZorvWebView({})),
  openVivovudi: () => openKept(new VivovudiAIView({})),
  zorvOnline: () => AppView.open(new ZorvOnlineView({})),
  videotutorial: () => AppView.open(new VideoTutorialView({})),
};
