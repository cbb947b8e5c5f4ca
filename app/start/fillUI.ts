import { hashHistory } from '../platform/hashHistory';
import { mask } from '../platform/mask';
import { Router } from '../routers/Router';
import { type Screens, UI } from '../utils/base/UI';
import { AppView } from '../views/shell/AppView';
import { askInTurn } from '../views/shell/askInTurn';
import { BottomDialogView } from '../views/shell/BottomDialogView';
import { BottomNotification } from '../views/shell/BottomNotification';
import { CalloutBox } from '../views/shell/CalloutBox';
import { DialogBox } from '../views/shell/DialogBox';
import { StartupMsgBox } from '../views/shell/StartupMsgBox';
import { TipBox } from '../views/shell/TipBox';

const screens: Screens = {
  dialog: DialogBox.show,
  ask: askInTurn,
  sheet: BottomDialogView.show,
  startupBox: StartupMsgBox.show,
  notice: BottomNotification,
  busy: mask.busy,
  idle: mask.idle,
  callout: CalloutBox.show,
  hideCallout: CalloutBox.hide,
  tips: TipBox,
  leaveWithoutAsking: (options) => AppView.leaveWithoutAsking(options),
};

/** Comes before any service starts. */
export function fillUI(): void {
  Object.assign(UI, screens);
  Router.on('route', () => UI.trigger('route', hashHistory.route()));
  Router.on('route', (route) => UI.trigger('routeHandled', route));
}
