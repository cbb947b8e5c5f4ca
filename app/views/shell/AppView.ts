import { failedTemplate } from '../../../templates/shell/failedTemplate';
import { Emitter } from '../../platform/Emitter';
import { type Direction, panels, type Transition } from '../../platform/panels';
import { Logger } from '../../utils/base/Logger';
import { Session } from '../../utils/learning/Session';
import { STR } from '../../utils/localization/STR';
import { Tutorial } from '../../utils/social/Tutorial';
import { askInTurn } from './askInTurn';
import { DialogBox } from './DialogBox';
import type { AnyView, ShowOptions, ViewClass } from './View';

/** How the next page change is to run. What is undefined was not asked for, which is a case of its own. */
export type NextTransition = {
  type?: Transition;
  /** Forward always builds a new view; any other move takes the kept one if there is one. */
  direction?: Direction;
  reload?: boolean;
  /** Drop the kept views when the next new view is prepared. */
  cleanHistory?: boolean;
  /** A view built in advance: shown when the address becomes this route. */
  prefetched?: { route: string; panel?: string };
};

type AppViewEvents = {
  /** A view was shown: mark its place in the menus, show its tips. */
  viewShown: AnyView;
};

/** Links that start afresh do not drop the views kept so far when they are followed from here. */
const panelsThatDoNotTriggerClean = ['flashcard', 'zorvweb'];

const textQuestion = () => ({ title: STR.UnsavedChanges, message: STR.ConfirmUnsavedChanges, btnOK: STR.Yes, btnNO: STR.No });

const panelOf = (view: AnyView) => view.el.id;
const classOf = (view: AnyView) => view.constructor as unknown as ViewClass;
const pageOf = (panelId: string) => document.getElementById(panelId)?.dataset.page ?? panelId;

/** The page manager: which view is shown, which are kept, and how one gives way to the next. */
class PageManager extends Emitter<AppViewEvents> {
  currentView?: AnyView;
  nextTransition: NextTransition = { type: '', direction: 'forward' };
  /** The last view prepared for each panel. */
  readonly listView = new Map<string, AnyView>();
  readonly #pagesToReload = new Set<string>();
  #pagesToClean: string[] = [];
  #lastType?: Transition;
  readonly #prepared = new WeakMap<AnyView, Promise<void>>();
  /** Counts the page changes, so that one that ends late knows that it is no longer the last. */
  #changes = 0;

  /** The page of that name is built anew the next time it is shown. */
  reloadPage(page: string): void {
    this.#pagesToReload.add(page);
  }

  /** For a navigation that has to wait: what it asked for must not decide how another one runs meanwhile. */
  takeNextTransition(): NextTransition {
    const { prefetched, ...asked } = this.nextTransition;
    this.nextTransition = { prefetched };
    return asked;
  }

  reloadKeptPages(): void {
    for (const panel of this.listView.keys()) this.reloadPage(pageOf(panel));
  }

  /** Takes a view for its panel, or shows the kept one again. Answers the view that is really shown. */
  show(view: AnyView | undefined, options: ShowOptions = {}): AnyView | undefined {
    if (view) view.viewOptions = options;
    this.currentView?.trigger('quit');
    this.currentView?.deactivate?.();
    this.currentView?.setCurrent(false);

    const subject = view ? classOf(view) : options.viewPrototype;
    const mayReuse = subject && !options.renderPrefetch && this.isViewReusable(subject, options);
    const hasReused = mayReuse && this.#reuseCurrentView(subject.panel, view);
    if (!hasReused && view) this.#prepareNewView(view);

    const shown = this.currentView;
    if (!shown) return undefined;
    shown.setCurrent(true);
    shown.trigger('showing');
    this.trigger('viewShown', shown);
    Tutorial.cleanCurrentTooltip();
    return shown;
  }

  /** What every route ends with: the view, or the one kept for its panel, comes on show. */
  open(view: AnyView | undefined, options?: ShowOptions): void {
    void this.changePage(this.show(view, options));
  }

  /** True when the panel's kept view will be shown instead of a new one. */
  isViewReusable(subject: ViewClass, { isConsiderOptions, viewOptions = {} }: ShowOptions = {}): boolean {
    const { panel } = subject;
    const { prefetched, direction, reload } = this.nextTransition;
    if (prefetched && location.hash === `#${prefetched.route}`) return true;
    if (prefetched?.panel === panel) this.nextTransition.prefetched = undefined;
    const kept = this.listView.get(panel);
    // Some screens share a panel: one must not come back in place of the other.
    if (!kept || classOf(kept) !== subject) return false;
    if (direction === 'forward' || reload || this.#pagesToReload.has(pageOf(panel))) return false;
    const builtWith = kept.options as Record<string, unknown>;
    return !isConsiderOptions || Object.entries(viewOptions).every(([name, value]) => builtWith[name] === value);
  }

  /** Answers whether there was a view to show again. */
  #reuseCurrentView(panel: string, dropped: AnyView | undefined): boolean {
    const prefetchedPanel = this.nextTransition.prefetched?.panel;
    this.nextTransition.prefetched = undefined;
    const kept = this.listView.get(prefetchedPanel ?? panel);
    if (!kept) return false;
    if (dropped !== kept) dropped?.letGo();
    this.currentView = kept;
    kept.setCurrent(true);
    // A view that was built in advance comes for the first time.
    if (!prefetchedPanel) {
      kept.trigger('reuse');
      if (kept.header) kept.renderHeader(kept.header);
    }
    kept.partialRefresh?.();
    return true;
  }

  #prepareNewView(view: AnyView): void {
    if (this.nextTransition.cleanHistory) this.#cleanHistory();
    const panel = panelOf(view);
    if (!panelsThatDoNotTriggerClean.includes(panel)) this.#pagesToClean.push(panel);
    this.listView.get(panel)?.close();
    this.currentView = view;
    this.listView.set(panel, view);
    this.nextTransition.reload = false;
    this.#pagesToReload.delete(pageOf(panel));
    this.#prepared.set(view, this.#prepareOrTell(view));
  }

  async #prepareOrTell(view: AnyView): Promise<void> {
    try {
      await view.prepare();
    } catch (error) {
      Logger.error(`The screen ${panelOf(view)} could not be prepared: ${error}`);
      // Kept as it is, it would come back half drawn.
      this.reloadPage(pageOf(panelOf(view)));
      view.draw(failedTemplate(() => void this.#prepareOrTell(view)));
    }
  }

  #cleanHistory(): void {
    // From these panels nothing is dropped; the wish then waits for the next new view.
    if (this.currentView && panelsThatDoNotTriggerClean.includes(panelOf(this.currentView))) return;
    for (const panel of this.#pagesToClean) {
      this.listView.get(panel)?.close();
      this.listView.delete(panel);
    }
    this.#pagesToClean = [];
    this.nextTransition.cleanHistory = false;
  }

  /** Moves to the view that `show` answered. */
  async changePage(view: AnyView | undefined): Promise<void> {
    if (!view) return;
    const change = ++this.#changes;
    Session.setCurrentView(panelOf(view));
    const { transition, direction } = this.#chooseTransition();
    this.#lastType = this.nextTransition.type;
    this.nextTransition.type = undefined;
    this.nextTransition.direction = undefined;

    // The learner may be elsewhere after each wait.
    if (view.showAfterRender) await this.#prepared.get(view);
    if (change !== this.#changes) return;
    const move = panels.show(view.el, transition, direction);
    view.takePlace();
    await move;
    if (change !== this.#changes) return;
    view.onAnimationEnd?.();
    view.trigger('shown');
    Tutorial.displayTooltip(location.hash);
  }

  #chooseTransition(): { transition: Transition; direction: Direction } {
    const { type, direction = 'backward' } = this.nextTransition;
    const replayed = this.nextTransition.direction ? undefined : this.#lastType;
    const transition = type ?? replayed ?? 'slide';
    if (transition === 'up-reveal' && direction === 'backward') return { transition: 'down', direction: 'forward' };
    return { transition, direction };
  }

  /** Whether the app may leave now, for that route or one step back. If not, the learner is asked, and `proceed` runs after a yes. */
  navigateMaybe(route: string | undefined, proceed: () => void): boolean {
    const view = this.currentView;
    const question = view && this.#askBeforeLeaving(view, route);
    void question?.then((mayLeave) => mayLeave && view === this.currentView && proceed());
    return !question;
  }

  #askBeforeLeaving(view: AnyView, route?: string): Promise<boolean> | undefined {
    const { ignoreQuit, confirmBeforeQuit } = view.viewOptions;
    view.viewOptions.ignoreQuit = false;
    // While a screen is on its way, the learner has already agreed to leave this one.
    if (ignoreQuit || panels.isAwaited()) return undefined;
    if (view.hasUnsavedText?.()) return DialogBox.show(textQuestion()).then((answer) => answer === 'ok');
    return route !== undefined && confirmBeforeQuit ? view.beforeQuit?.(route) : undefined;
  }

  /** For what leaves the view on show by more than a navigation. */
  async mayLoseText(): Promise<boolean> {
    return !this.currentView?.hasUnsavedText?.() || (await askInTurn(textQuestion())) === 'ok';
  }

  /** The next navigation does not ask the view on show whether it may leave, unless a text is to be kept and there is one. */
  leaveWithoutAsking({ keepText = false } = {}): void {
    const view = this.currentView;
    if (view && !(keepText && view.hasUnsavedText?.())) view.viewOptions.ignoreQuit = true;
  }

  navigateAway(route: string): void {
    this.currentView?.navigateAway?.(route);
  }
}

export const AppView = new PageManager();
