import { hashHistory } from '../platform/hashHistory';
import { exitApp } from '../platform/shell';
import { LocalParams } from '../utils/LocalParams';
import { ZORV } from '../utils/ZORV';
import { AppView } from '../views/AppView';

const endScreens = ['learn/evaluation/finished', 'learn/review/finished'];

/** The screens that hold a frame of the companion site: its own history would swallow a step back. */
const framePanels = ['zorvchatai', 'zorvweb'];

function goToPreviousView() {
  const route = LocalParams.getParam('PREVIOUS_VIEW') ?? 'index';
  LocalParams.removeParam('PREVIOUS_VIEW');
  hashHistory.navigate(String(route));
}

/** One step back: mostly through the history, but a finished session and the dashboard lead home. */
export function goBack(): void {
  const view = AppView.currentView;
  const panel = view?.el.id ?? '';
  if (panel === 'dashboard' || endScreens.includes(view?.viewOptions.currentUrl ?? '')) hashHistory.navigate('index');
  else if (framePanels.includes(panel)) goToPreviousView();
  else stepBack();
}

function stepBack() {
  hashHistory.back();
  // The learning steps take their keys back once they are on show again.
  setTimeout(() => hashHistory.route().startsWith('learn/steps/') && ZORV.trigger('back_button_clicked'), 500);
}

/** The phone's own back button. On the home screen it leaves the app. */
export function nativeBackButtonActivated(): void {
  if (AppView.currentView?.el.id === 'index') void exitApp();
  else goBack();
}
