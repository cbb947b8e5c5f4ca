import { render, type TemplateResult } from 'lit-html';
import { Emitter } from '../../platform/Emitter';
import { type KeyMap, keys } from '../../platform/keys';
import { mask } from '../../platform/mask';
import { type HeaderOptions, renderHeader } from './header';

/** What the page manager tells every view. */
export type ViewEvents = {
  /** Another view takes over. */
  quit: void;
  /** The view is about to be shown. */
  showing: void;
  /** The move to the view has ended. */
  shown: void;
  /** The view was kept and is shown again. */
  reuse: void;
};

/** How a view is shown; the page manager keeps them on the view. */
export type ShowOptions = {
  /** The view's `beforeQuit` is asked before a navigation leaves it. */
  confirmBeforeQuit?: boolean;
  /** Leaves once without asking. */
  ignoreQuit?: boolean;
  /** Route of the screen, for the rules of the back button. */
  currentUrl?: string;
  /** Reuse a kept view only if it was built with the same options. */
  isConsiderOptions?: boolean;
  viewOptions?: object;
  viewPrototype?: ViewClass;
  renderPrefetch?: boolean;
};

// biome-ignore lint/suspicious/noExplicitAny: each view has events of its own
export type AnyView = View<object, any>;
export type ViewClass = { readonly panel: string };

/**
 * One screen. It lives in one fixed panel of the page, holds state and actions, and draws a template of them.
 * Whatever it listens to, it listens to through itself (`listenTo`), so that closing it lets go of everything.
 */
export abstract class View<Options extends object = object, Events extends object = object> extends Emitter<ViewEvents & Events> {
  /** Id of the panel that the screen is bound to. */
  static readonly panel: string;

  readonly el: HTMLElement;
  /** The move to the view waits until `prepare` has drawn it. */
  readonly showAfterRender: boolean = false;
  viewOptions: ShowOptions = {};
  header?: HeaderOptions;
  #releaseKeys?: () => void;
  #isCurrent = true;
  #isDropped = false;
  /** How far down the learner was when another view took over. */
  #scrollTop = 0;

  /** `panel` is for a screen that takes turns between two. */
  constructor(
    readonly options: Options,
    panel = (new.target as unknown as ViewClass).panel,
  ) {
    super();
    this.el = document.getElementById(panel)!;
  }

  /** Called once, when the view is about to be shown for the first time: load, listen, draw. */
  abstract prepare(): void | Promise<void>;

  /** Called when the kept view is shown again. Draws anew, since another view may have used the panel meanwhile. */
  partialRefresh?(): void;
  /** The view stops being the one on show, but may come back. */
  deactivate?(): void;
  /** Whether it has text that is stored nowhere. The learner is asked before the app leaves it. */
  hasUnsavedText?(): boolean;
  /** Asked before a navigation leaves the view, when it was shown with `confirmBeforeQuit`. Resolves to whether it may. */
  beforeQuit?(nextRoute: string): Promise<boolean>;
  /** Asked before the header's back control leaves the view. Resolves to whether it may. */
  beforeBack?(): Promise<boolean>;
  /** Told of every route that runs. */
  navigateAway?(nextRoute: string): void;
  onAnimationEnd?(): void;
  /** The view is dropped for good. */
  onClose?(): void;

  get isActive(): boolean {
    return this.el.classList.contains('active');
  }

  /** What a dropped view has loaded too late stays out of the panel, which is another view's by then. */
  draw(template: TemplateResult): void {
    if (!this.#isDropped) render(template, this.el);
  }

  /** A kept view only notes the options, for when it is shown again. */
  renderHeader(options: HeaderOptions): void {
    this.header = options;
    if (this.#isCurrent) renderHeader(options);
  }

  /** The keys act while this screen is shown and nothing lies over it. */
  bindKeys(map: KeyMap): void {
    this.#releaseKeys?.();
    this.#releaseKeys = keys.bind(map, () => this.isActive && this.#isCurrent && !mask.isBlocked());
  }

  /** Two views may share a panel: only the one on show has the keys and the header. */
  setCurrent(isCurrent: boolean): void {
    if (!isCurrent && this.isActive) this.#scrollTop = this.el.scrollTop;
    this.#isCurrent = isCurrent;
  }

  /** Only a panel on show can be scrolled, and it still has the place of whichever view was there last. */
  takePlace(): void {
    this.el.scrollTop = this.#scrollTop;
  }

  close(): void {
    this.letGo();
    this.onClose?.();
  }

  /** Ends all listening, in both directions, without the clean-up of `close`. */
  letGo(): void {
    this.#isDropped = true;
    this.#releaseKeys?.();
    this.stopListening();
    this.off();
  }
}
