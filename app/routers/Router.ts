import { nativeBackButtonActivated } from '../conf/backButton';
import { canReload } from '../platform/canReload';
import { Emitter } from '../platform/Emitter';
import { hashHistory, type Move } from '../platform/hashHistory';
import { network } from '../platform/network';
import { panels } from '../platform/panels';
import { Logger } from '../utils/base/Logger';
import { ZORV } from '../utils/base/ZORV';
import { Device } from '../utils/device/Device';
import { Session } from '../utils/learning/Session';
import { STR } from '../utils/localization/STR';
import { Analytics } from '../utils/native/Analytics';
import { AppView, type NextTransition } from '../views/shell/AppView';
import { BottomDialogView } from '../views/shell/BottomDialogView';
import { DialogBox } from '../views/shell/DialogBox';
import { NotLoadedView } from '../views/shell/NotLoadedView';
import { showStartPanel } from '../views/shell/startPanel';
import { families } from './families';
import { navigate } from './navigate';
import { findRoute, getPanelForUrl, type HandlerName, type Route } from './routes';

type RouterEvents = { route: Route };

/** One navigation. `transition` is set while it waits. */
type Visit = { route: Route; address: string; move: Move; transition?: NextTransition };

/** These can be drawn before the database is open. */
const needsNoDatabase: HandlerName[] = ['index', 'startwizard'];

const hasDatabase = ({ name }: Route) => ZORV.isDbReady() || needsNoDatabase.includes(name);
const canRun = (route: Route) => hasDatabase(route) && families.isReady(route.family);

/** The start wizard has no panel in the route table. */
const panelFor = (address: string) => getPanelForUrl(address) ?? 'wizard-odd';

/** The only navigator: every screen has an address, and every change of address comes through here. */
class AppRouter extends Emitter<RouterEvents> {
  /** Routes that came before the database was open or their family loaded, in their order. */
  #waiting: Visit[] = [];
  #isLoadingAhead = false;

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
    this.listenTo(ZORV, 'dbIsReady', () => this.#runWaiting());
    this.listenTo(ZORV, 'indexRenderUpdateMessage', () => this.#loadAhead());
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
    else this.#admit({ route, address, move });
  }

  #admit(visit: Visit): void {
    if (hasDatabase(visit.route)) Analytics.trackPage(visit.address);
    if (canRun(visit.route)) {
      // What still waits has been left since, and would end on screen under this address.
      this.#waiting = [];
      this.#run(visit);
    } else void this.#runLater({ ...visit, transition: AppView.takeNextTransition() });
  }

  async #runLater(visit: Visit): Promise<void> {
    if (!AppView.currentView) showStartPanel(panelFor(visit.address));
    // One that lacks only the database, which another tab may have, need not come.
    else if (!families.isReady(visit.route.family)) panels.announce(true, !!AppView.currentView.hasUnsavedText);
    // No navigation waits for the chunk of an earlier one.
    this.#waiting = [...this.#waiting.filter(({ route }) => families.isReady(route.family)), visit];
    if (families.isReady(visit.route.family) || (await this.#loadFamily(visit)) || !this.#isLatest(visit)) return;
    this.#waiting = [visit];
    useTransition(visit);
    AppView.open(NotLoadedView.for(panelFor(visit.address), { retry: () => this.#retry(visit) }));
  }

  /** Only a reload helps when a new release has taken the file away, or when the browser holds on to the first failure. */
  async #retry(visit: Visit): Promise<void> {
    if (await this.#loadFamily(visit)) return;
    if ((await canReload()) && this.#isLatest(visit)) location.reload();
  }

  /** Answers whether the family has come. What waited for it alone has run by then. */
  async #loadFamily({ route: { family } }: Visit): Promise<boolean> {
    try {
      await families.load(family);
    } catch (error) {
      Logger.error(`The screens of "${family}" could not be loaded: ${error}`);
      return false;
    }
    this.#runWaiting();
    return true;
  }

  #isLatest = (visit: Visit): boolean => this.#waiting.at(-1) === visit;

  #runWaiting(): void {
    const latest = this.#waiting.at(-1);
    if (!latest || !canRun(latest.route)) return;
    for (const visit of this.#waiting.splice(0)) if (canRun(visit.route)) this.#run(visit);
  }

  #run(visit: Visit): void {
    const { route } = visit;
    panels.announce(false);
    useTransition(visit);
    families.run(route);
    Session.clearNextActions();
    this.trigger('route', route);
    // Home runs before it is usable, and says when it is.
    if (route.family !== 'home' && ZORV.isDbReady()) this.#loadAhead();
  }

  #loadAhead(): void {
    if (this.#isLoadingAhead) return;
    this.#isLoadingAhead = true;
    void families.loadWhileIdle();
    this.listenTo(network, 'change', () => void families.loadWhileIdle());
  }
}

function useTransition({ move, transition }: Visit): void {
  Object.assign(AppView.nextTransition, transition);
  if (move === 'back' || move === 'forward') followHistory(move);
}

/** No link says how this page comes. Back leaves the direction unsaid, which plays the last transition in reverse. */
function followHistory(move: 'back' | 'forward'): void {
  DialogBox.withdrawQuestion();
  BottomDialogView.hide();
  AppView.nextTransition.direction = move === 'forward' ? 'forward' : undefined;
  if (AppView.currentView?.header?.reload) AppView.nextTransition.reload = true;
}

function refuseWithoutNetwork(): void {
  ZORV.trigger('needNetwork');
  // The screen on show has agreed to that address, and stays.
  AppView.leaveWithoutAsking();
  hashHistory.back();
}

/** Wide screens have the side menu in place of the dashboard. */
function leaveDashboard(): void {
  if (AppView.currentView?.el.id === 'dashboard') navigate('index', { direction: 'forward', reload: true }, { replace: true });
}

export const Router = new AppRouter();
