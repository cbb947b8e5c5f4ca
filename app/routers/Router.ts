import { Emitter } from '../platform/Emitter';
import { hashHistory } from '../platform/hashHistory';
import { Device } from '../utils/Device';
import { Analytics } from '../utils/native/Analytics';
import { Session } from '../utils/Session';
import { STR } from '../utils/STR';
import { ZORV } from '../utils/ZORV';
import { AppView } from '../views/AppView';
import { DialogBox } from '../views/DialogBox';
import { NotYetView } from '../views/NotYetView';
import { handlers } from './handlers';
import { findRoute, type HandlerName, panelOfRoute, type Route, routeText } from './routes';

type RouterEvents = { route: Route };

/** These can be drawn before the database is open. */
const needsNoDatabase: HandlerName[] = ['index', 'startwizard'];

/** The only navigator: every screen has an address, and every change of address comes through here. */
class AppRouter extends Emitter<RouterEvents> {
  start(): void {
    this.#listen();
    hashHistory.start(
      (address) => this.#open(address),
      (route, proceed) => AppView.navigateMaybe(route, proceed),
    );
  }

  #listen(): void {
    this.listenTo(ZORV, 'gotoURL', (to) => this.forward(typeof to === 'string' ? to : `${to.link}/${to.extra}`));
    this.listenTo(ZORV, 'showPage', (id) => this.forward(`page/${id}`));
    this.listenTo(ZORV, 'gotoURLSkipWizard', (to) => {
      AppView.nextTransition.direction = 'backward';
      hashHistory.navigate(routeText(to));
    });
    this.listenTo(ZORV, 'needNetwork', () => DialogBox.show({ message: STR.needConnectionForThisPage }));
    this.listenTo(ZORV, 'tabletLayout', () => this.#leaveDashboard());
  }

  forward(address: string, options?: { replace?: boolean }): void {
    AppView.nextTransition.direction = 'forward';
    hashHistory.navigate(routeText(address), options);
  }

  /** Wide screens have the side menu in place of the dashboard. */
  #leaveDashboard(): void {
    if (AppView.currentView?.el.id !== 'dashboard') return;
    AppView.nextTransition.reload = true;
    this.forward('index', { replace: true });
  }

  #open(address: string): void {
    const route = findRoute(address);
    if (!route) return;
    AppView.navigateAway(address);
    if (route.name === 'zorvOnline' && !Device.isOnline()) {
      ZORV.trigger('needNetwork');
      hashHistory.back();
    } else if (ZORV.course.isOpen || needsNoDatabase.includes(route.name)) {
      Analytics.trackPage(address);
      this.#run(route, address);
    } else ZORV.once('dbIsReady', () => this.#run(route, address));
  }

  #run(route: Route, address: string): void {
    const handler = handlers[route.name];
    if (handler) handler(...route.args);
    else AppView.open(NotYetView.for(panelOfRoute(address) ?? 'page'));
    Session.clearNextActions();
    this.trigger('route', route);
  }
}

export const Router = new AppRouter();
