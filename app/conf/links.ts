import { inAppBrowser } from '../platform/inAppBrowser';
import { openOutside } from '../platform/openOutside';
import { type Direction, panels, type Transition } from '../platform/panels';
import { navigate } from '../routers/navigate';
import { Device } from '../utils/device/Device';
import { STR } from '../utils/localization/STR';
import type { NextTransition } from '../views/shell/AppView';
import { goBack } from './backButton';

function direction(reverse?: string): Direction | undefined {
  if (reverse === undefined) return undefined;
  return reverse === 'false' ? 'forward' : 'backward';
}

/** A link says by its attributes how the next page comes. What it leaves out stays unsaid. */
const transitionOf = ({ dataset }: HTMLElement): NextTransition => ({
  type: dataset.transition as Transition | undefined,
  direction: direction(dataset.reverse),
  reload: dataset.reload === 'true',
  cleanHistory: dataset.cleanhistory === 'true',
});

/** Mail, phone and store addresses: a window that the app opens for them would stay empty. */
const isForSystem = ({ protocol }: HTMLAnchorElement) => !['http:', 'https:', location.protocol].includes(protocol);

function onClick(event: MouseEvent): void {
  if (!(event.target instanceof Element) || event.defaultPrevented) return;
  const isBack = event.target.closest('[data-back], .backButton') !== null;
  const link = event.target.closest<HTMLAnchorElement>('a[href]:not([href=""])');
  if (!isBack && (!link || isForSystem(link))) return;

  event.preventDefault();
  // Two page changes at a time would leave the wrong screen: the tap is dropped, not kept for later.
  if (panels.isChanging()) return;
  if (isBack) void goBack();
  else if (link) follow(link);
}

function follow(link: HTMLAnchorElement): void {
  if (link.origin !== location.origin || link.target) openWebPage(link);
  // "#" alone is what a text gives a link that has a listener of its own.
  else if (link.getAttribute('href') !== '#') navigate(link.hash || link.getAttribute('href')!, transitionOf(link));
}

/** An iPhone has no back button that would lead to the app again, so there the page comes with one that closes it. */
function openWebPage({ href, target }: HTMLAnchorElement): void {
  if (target === '_blank' && Device.isIOS) void inAppBrowser.open(href, STR.Close);
  else openOutside(href);
}

function scrollToTop(event: Event): void {
  if (!(event.target instanceof Element) || !event.target.closest('.scrollToTop')) return;
  panels.active()?.scrollTo({ top: 0, behavior: 'smooth' });
}

function dropSecondTap(event: MouseEvent): void {
  if (event.detail < 2 || !panels.hasJustChanged()) return;
  event.preventDefault();
  event.stopPropagation();
}

/** A browser takes a typed address for an anchor, and drops the focus where that names a hidden panel, as "#dialog" does. */
function takeFocusBack(): void {
  if (document.activeElement === document.body) panels.active()?.focus({ preventScroll: true });
}

/** All links and back controls of the page lead through the router. */
export function initLinks(): void {
  document.addEventListener('click', dropSecondTap, { capture: true });
  document.addEventListener('click', scrollToTop);
  document.addEventListener('click', onClick);
  addEventListener('hashchange', takeFocusBack);
}
