type NavigateOptions = {
  /** The new address takes the place of the present one. */
  replace?: boolean;
};

/** Asked before each navigation by code. False holds it; `proceed` lets it go ahead later. */
type Guard = (route: string, proceed: () => void) => boolean;

const routeOf = (address: string) => address.replace(/^#/, '');

let current: string | undefined;
let run: (route: string) => void = () => {};
let guard: Guard = () => true;
let isLed = false;

function enter(route: string, byApp = false) {
  if (route === current) return;
  current = route;
  isLed = byApp;
  run(route);
}

/** The app's addresses live behind the "#". Routes are given without it. */
export const hashHistory = {
  route: () => routeOf(location.hash),

  /** Runs the route of the present address, then that of every change. */
  start(onRoute: (route: string) => void, mayLeave: Guard): void {
    run = onRoute;
    guard = mayLeave;
    // Back, forward and typed addresses: they have happened already, so nobody is asked.
    addEventListener('popstate', () => enter(hashHistory.route()));
    enter(hashHistory.route());
  },

  /** Sets the address and runs its route before it returns, unless the screen on show holds it. */
  navigate(address: string, { replace = false }: NavigateOptions = {}): void {
    const route = routeOf(address);
    if (route === current) return;
    if (guard(route, () => change(route, false))) change(route, replace);
  },

  /** Writes another address for the screen on show, where a reload or a later return is to lead. No route runs. */
  rename: (address: string): void => history.replaceState(null, '', `#${routeOf(address)}`),

  back: () => history.back(),

  /** Whether the app itself led to the present route: no reload, no typed address, no step through the history. */
  isLedByApp: () => isLed,
};

function change(route: string, replace: boolean) {
  history[replace ? 'replaceState' : 'pushState'](null, '', `#${route}`);
  enter(route, true);
}
