import { hashHistory } from '../platform/hashHistory';
import { openOutside } from '../platform/openOutside';
import { type Direction, panels, type Transition } from '../platform/panels';
import { AppView } from '../views/AppView';
import { goBack } from './backButton';

const direction = (reverse: string | undefined): Direction | undefined =>
  reverse === undefined ? undefined : reverse === 'false' ? 'forward' : 'backward';

/** A link says by its attributes how the next page comes. What it leaves out stays unsaid. */
function setNextTransition({ dataset }: HTMLElement): void {
  Object.assign(AppView.nextTransition, {
    type: dataset.transition as Transition | undefined,
    direction: direction(dataset.reverse),
    reload: dataset.reload === 'true',
    cleanHistory: dataset.cleanhistory === 'true',
  });
}

/** Mail, phone and store addresses: a window that the app opens for them would stay empty. */
const isForSystem = ({ protocol }: HTMLAnchorElement) => !['http:', 'https:', location.protocol].includes(protocol);

function onClick(event: MouseEvent): void {
  if (!(event.target instanceof Element) || event.defaultPrevented) return;
  const back = event.target.closest<HTMLElement>('[data-back], .backButton');
  const link = event.target.closest<HTMLAnchorElement>('a[href]');
  if (!back && !link) return;
  const isOutside = link !== null && link.origin !== location.origin;
  if (!back && link && (link.getAttribute('href') === '' || isForSystem(link))) return;

  event.preventDefault();
  // Two page changes at a time would leave the wrong screen: the tap is dropped, not kept for later.
  if (panels.isChanging()) return;
  if (back) goBack();
  else if (link && (isOutside || link.target)) openOutside(link.href);
  else if (link) follow(link);
}

function follow(link: HTMLAnchorElement): void {
  setNextTransition(link);
  hashHistory.navigate(link.hash || link.getAttribute('href')!);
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

/** All links and back controls of the page lead through the router. */
export function initLinks(): void {
  document.addEventListener('click', dropSecondTap, { capture: true });
  document.addEventListener('click', scrollToTop);
  document.addEventListener('click', onClick);
}
