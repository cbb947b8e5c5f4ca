import { hashHistory } from '../platform/hashHistory';
import { mask } from '../platform/mask';
import { panels } from '../platform/panels';
import { exitApp } from '../platform/shell';
import { navigate } from '../routers/navigate';
import { isEndOfSession } from '../routers/routes';
import { ZORV } from '../utils/base/ZORV';
import { Device } from '../utils/device/Device';
import { LocalParams } from '../utils/device/LocalParams';
import { AppView } from '../views/shell/AppView';
import { Layer } from '../views/shell/Layer';

/** By then the step back has been made. */
const STEP_BACK_MS = 500;

const currentPanel = () => AppView.currentView?.el.id;
const hasOpenedInWizard = () => hashHistory.isAtStart() && hashHistory.route().startsWith('startwizard');

/** The back control of the header. A screen with something to lose asks first. */
export async function goBack(): Promise<void> {
  const view = AppView.currentView;
  if (view?.beforeBack && !(await view.beforeBack())) return;
  if (currentPanel() === 'zorvweb') returnTo('index');
  else leaveScreen();
}

/** The phone's own back button. It closes what lies over the app first, and on the first screen it leaves the app. */
export function nativeBackButtonActivated(): void {
  const layer = Layer.front();
  if (layer) layer.dismiss();
  else if (mask.isBlocked()) return;
  // Whoever does not want to wait for a screen stays where they are.
  else if (panels.isAwaited()) hashHistory.back();
  else if (!AppView.currentView || currentPanel() === 'index' || hasOpenedInWizard()) void exitApp();
  else leaveScreen();
}

/** Mostly one step through the history. A frame of the companion site has a history of its own, which would swallow that step. */
function leaveScreen(): void {
  const panel = currentPanel();
  if (panel === 'dashboard' || isEndOfSession(AppView.currentView?.viewOptions.currentUrl)) returnTo('index');
  else if (panel === 'zorvchatai' || panel === 'zorvweb') returnTo(takePreviousView());
  else stepBack();
}

const returnTo = (route: string) => navigate(route, { direction: undefined });

function takePreviousView(): string {
  const route = LocalParams.getParam('PREVIOUS_VIEW') ?? 'index';
  LocalParams.removeParam('PREVIOUS_VIEW');
  return String(route);
}

function stepBack(): void {
  hashHistory.back();
  if (Device.isWeb) setTimeout(() => hashHistory.route().startsWith('learn/steps/') && ZORV.trigger('back_button_clicked'), STEP_BACK_MS);
}
