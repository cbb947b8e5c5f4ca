import { nativeBackButtonActivated } from '../conf/backButton';
import { Emitter } from '../platform/Emitter';
import { hashHistory, type Move } from '../platform/hashHistory';
import { ZORV } from '../utils/base/ZORV';
import { Device } from '../utils/device/Device';
import { Session } from '../utils/learning/Session';
import { STR } from '../utils/localization/STR';
import { Analytics } from '../utils/native/Analytics';
import { AppView } from '../views/shell/AppView';
import { DialogBox } from '../views/shell/DialogBox';
import { NotYetView } from '../views/shell/NotYetView';
import { showStartPanel } from '../views/shell/startPanel';
import { handlers } from './handlers';
import { navigate } from './navigate';
import { findRoute, getPanelForUrl, type HandlerName, type Route } from './routes';

type RouterEvents = { route: Route };

/** These can be drawn before the database is open. */
const needsNoDatabase: HandlerName[] = ['index', 'startwizard'];

/** The start wizard has no panel in the route table. */
const panelFor = (address: string) => getPanelForUrl(address) ?? 'page';

/** The only navigator: every screen has an address, and every change of address comes through here. */
class AppRouter extends Emitter<RouterEvents> {
  /** Routes that came before the database was open, in their order. */
  #waiting: (() => void)[] = [];

  start(): void {
    this.#listen();
    hashHistory.start(
      (address, move) => this.#gate(address, move),
      (route, proceed) => AppView.navigateMaybe(route, proceed),
    );
  }

  #listen(): void {
    const forward = (address: string) => navigate(address, { direction: 'forward' });
    this.listenTo(ZORV, 'gotoURL', (to) => forward(typeof to === 'string' ? to : `${to.link}/${to.extra}`));
    this.listenTo(ZORV, 'showPage', (id) => forward(`page/${id}`));
    this.listenTo(ZORV, 'gotoURLSkipWizard', (to) => navigate(to, { direction: 'backward' }));
    this.listenTo(ZORV, 'needNetwork', () => DialogBox.show({ message: STR.needConnectionForThisPage }));
    this.listenTo(ZORV, 'tabletLayout', leaveDashboard);
    this.listenTo(ZORV, 'backbuttonActivated', nativeBackButtonActivated);
    this.listenTo(ZORV, 'dbIsReady', () => {
      for (const run of this.#waiting.splice(0)) run();
    });
  }

  /** Decides whether a route runs, and when. */
  #gate(address: string, move: Move): void {
    const route = findRoute(address);
    if (!route) {
      // The screen on show stays. At the start there is none.
      if (move === 'start') navigate('index', {}, { replace: true });
      return;
    }
    AppView.navigateAway(address);
    if (route.name === 'zorvOnline' && !Device.isOnline()) refuseWithoutNetwork();
    else if (ZORV.isDbReady() || needsNoDatabase.includes(route.name)) this.#runNow(route, address, move);
    else this.#runLater(route, address, move);
  }

  #runNow(route: Route, address: string, move: Move): void {
    // What still waits has been left since, and would end on screen under this address.
    this.#waiting = [];
    Analytics.trackPage(address);
    this.#run(route, address, move);
  }

  #runLater(route: Route, address: string, move: Move): void {
    if (!AppView.currentView) showStartPanel(panelFor(address));
    this.#waiting.push(() => this.#run(route, address, move));
  }

  #run(route: Route, address: string, move: Move): void {
    if (move === 'back' || move === 'forward') followHistory(move);
    const handler = handlers[route.name];
    if (handler) handler(...route.args);
    else AppView.open(NotYetView.for(panelFor(address)));
    Session.clearNextActions();
    this.trigger('route', route);
  }
}

/** No link says how this page comes. Back leaves the direction unsaid, which plays the last transition in reverse. */
function followHistory(move: 'back' | 'forward'): void {
  DialogBox.withdrawQuestion();
  AppView.nextTransition.direction = move === 'forward' ? 'forward' : undefined;
  if (AppView.currentView?.header?.reload) AppView.nextTransition.reload = true;
}

function refuseWithoutNetwork(): void {
  ZORV.trigger('needNetwork');
  hashHistory.back();
}

/** Wide screens have the side menu in place of the dashboard. */
function leaveDashboard(): void {
  if (AppView.currentView?.el.id === 'dashboard') navigate('index', { direction: 'forward', reload: true }, { replace: true });
}

export const Router = new AppRouter();
