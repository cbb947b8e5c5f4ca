/**
 * How the app came to a route: it is the first one, the app led there, or the learner stepped through the history.
 * A typed address is a step forward.
 */
export type Move = 'start' | 'led' | 'back' | 'forward';

export type NavigateOptions = {
  /** The new address takes the place of the present one. */
  replace?: boolean;
  /** Runs just before the route does: not while the navigation is held, and never when it is refused. */
  beforeRoute?: () => void;
};

/**
 * Asked before each navigation by code, and before each step back by code, which has no route.
 * False holds it; `proceed` lets it go ahead later.
 */
type Filter = (route: string | undefined, proceed: () => void) => boolean;

const routeOf = (address: string) => address.replace(/^#/, '');

let current: string | undefined;
let lastMove: Move = 'start';
/** Entries are numbered from the app's first one on, since a browser does not tell in which direction it has moved. */
let position = 0;
/** The address that a longer way back leads to, until it is there. */
let sought: string | undefined;
let run: (route: string, move: Move) => void = () => {};
let filter: Filter = () => true;

/** The app's addresses live behind the "#". Routes are given without it. */
export const hashHistory = {
  route: () => routeOf(location.hash),

  /** Runs the route of the present address, then that of every change. */
  start(onRoute: typeof run, mayLeave: Filter): void {
    run = onRoute;
    filter = mayLeave;
    // The browser's own back and forward, and typed addresses: they have happened already, so nobody is asked.
    addEventListener('popstate', followBrowser);
    position = history.state?.position ?? 0;
    history.replaceState({ position }, '');
    enter(hashHistory.route(), 'start');
  },

  /** Sets the address and runs its route before it returns, unless the screen on show holds it. */
  navigate(address: string, { replace = false, beforeRoute }: NavigateOptions = {}): void {
    const route = routeOf(address);
    if (route === current) return;
    const go = (inPlace: boolean) => {
      beforeRoute?.();
      if (inPlace) hashHistory.rename(route);
      else history.pushState({ position: ++position }, '', `#${route}`);
      enter(route, 'led');
    };
    if (filter(route, () => go(false))) go(replace);
  },

  /** Writes another address for the screen on show, where a reload or a later return is to lead. No route runs. */
  rename: (address: string): void => history.replaceState({ position }, '', `#${routeOf(address)}`),

  /** The app was opened with this entry of the history. */
  isAtStart: (): boolean => history.state?.position === 0,

  /** One step back. From the address that the app was opened with, that would leave the app: the empty route takes its place. */
  back(): void {
    if (filter(undefined, stepBack)) stepBack();
  },

  /** Back to the last entry with that address, past all that came after it. Where there is none, it takes the place of the first. */
  backTo(address: string): void {
    if (sought !== undefined) return;
    sought = routeOf(address);
    stepBack();
  },

  /** Whether the app itself led to the present route: no reload, no typed address, no step through the history. */
  isLedByApp: () => lastMove === 'led',
};

function stepBack(): void {
  if (hashHistory.isAtStart()) {
    const route = sought ?? '';
    hashHistory.rename(route);
    enter(route, 'back');
  } else history.back();
}

function followBrowser(): void {
  const route = hashHistory.route();
  const before = position;
  // An entry without a number is new: typed, or the same address entered again.
  position = history.state?.position ?? (route === current ? before : before + 1);
  history.replaceState({ position }, '');
  if (position >= before) enter(route, 'forward');
  // Two entries with the same address are one screen, and to stay on it would look like a dead tap.
  else if (route === current || (sought ?? route) !== route) stepBack();
  else enter(route, 'back');
}

function enter(route: string, move: Move): void {
  sought = undefined;
  if (route === current) return;
  current = route;
  lastMove = move;
  run(route, move);
}
