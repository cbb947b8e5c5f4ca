import { clock } from './clock';

/** How one screen gives way to the next. The empty one changes at once. */
export type Transition = 'slide' | 'up' | 'down' | 'up-reveal' | '';
export type Direction = 'forward' | 'backward';

/** An animation that has not reported its end by then counts as ended. */
const ANIMATION_LIMIT_MS = 2000;

const moving = 'animation-active';

/** On the body while the next screen is on its way. */
const awaiting = 'panel-awaited';

/** The second half of a double tap comes this soon after the first. */
const DOUBLE_TAP_MS = 500;

let changedAtMs = 0;
/** Takes the panels of the running move to their end at once. */
let endMove = () => {};

const wantsStillness = () => matchMedia('(prefers-reduced-motion: reduce)').matches;

/** Resolves at the end of the element's own animation, at the latest after `limitMs`. */
export function animationEnd(element: Element, limitMs = ANIMATION_LIMIT_MS): Promise<void> {
  return new Promise((resolve) => {
    const done = (event?: Event) => {
      if (event && event.target !== element) return;
      clearTimeout(timer);
      element.removeEventListener('animationend', done);
      resolve();
    };
    const timer = setTimeout(done, limitMs);
    element.addEventListener('animationend', done);
  });
}

/** The panels of the page, of which one is on show. */
export const panels = {
  active: () => document.querySelector<HTMLElement>('.panel.active'),

  /** A page change runs; another one would have to wait, so it is refused. */
  isChanging: () => document.querySelector(`.${moving}`) !== null,

  /** The screen has just come: a double tap still means the one before it. */
  hasJustChanged: () => clock.now() - changedAtMs < DOUBLE_TAP_MS,

  /** The next screen takes a while. The one on show says so until then, and a form takes nothing more: it would be lost. */
  announce(isAwaited: boolean, isForm = false): void {
    document.body.classList.toggle(awaiting, isAwaited);
    const panel = panels.active();
    if (panel) panel.inert = isForm;
  },

  isAwaited: () => document.body.classList.contains(awaiting),

  /** Puts the panel on show, in place of the one before it. Resolves when the move has ended. */
  async show(panel: HTMLElement, transition: Transition, direction: Direction): Promise<void> {
    const before = panels.active();
    changedAtMs = clock.now();
    panels.announce(false);
    if (before === panel) return;
    // Taps are dropped during a move, but code and the browser's own buttons cannot be.
    endMove();
    before?.classList.remove('active');
    panel.classList.add('active');
    // The start wizard has the whole page, without the menus.
    document.body.classList.toggle('navigation-active', !panel.closest('#start-wizard-view'));
    panel.focus({ preventScroll: true });
    if (before && transition && !wantsStillness()) await move(before, panel, transition, direction);
  },
};

async function move(before: HTMLElement, panel: HTMLElement, transition: Transition, direction: Direction): Promise<void> {
  const started: [HTMLElement, string[]][] = [
    [before, [moving, `leave-${transition}`, direction]],
    [panel, [moving, `enter-${transition}`, direction]],
  ];
  for (const [element, classes] of started) element.classList.add(...classes);
  const end = () => {
    for (const [element, classes] of started) element.classList.remove(...classes);
  };
  endMove = end;
  await animationEnd(panel);
  // Otherwise a later move has ended this one, and the classes are its own.
  if (endMove === end) end();
}
