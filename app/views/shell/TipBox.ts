import { render } from 'lit-html';
import { tipTemplate } from '../../../templates/shell/tipTemplate';
import { keys } from '../../platform/keys';
import { panels } from '../../platform/panels';
import type { Side, TipParams, Tips } from '../../utils/base/TipParams';
import { mainButtons, placeCallout } from './placeCallout';

/** A tap that comes sooner was meant for what the bubble has just covered. */
const DEAF_MS = 200;

let current: { params: TipParams; target: Element; layer: HTMLElement; outline?: string } | undefined;

function canPointAt(target: Element): boolean {
  if (!target.getClientRects().length || target.closest('[inert]') || getComputedStyle(target).visibility === 'hidden') return false;
  const { top, bottom } = target.getBoundingClientRect();
  const frame = target.closest('.panel')?.getBoundingClientRect() ?? { top: 0, bottom: innerHeight };
  return bottom > frame.top && top < frame.bottom;
}

/** Changes when the window, the target, the list around it or a main button moves or changes size. */
const outlineOf = (target: Element) =>
  JSON.stringify([document.body, target.parentElement, target, ...mainButtons()].map((element) => element?.getBoundingClientRect()));

/** At each frame: no event tells that a list has grown or a card has moved. It waits unseen while its target is out of sight. */
function follow(layer: HTMLElement): void {
  if (!current?.target.isConnected) hide();
  if (current?.layer !== layer) return;
  const isHidden = !canPointAt(current.target);
  if (layer.hidden !== isHidden) layer.hidden = isHidden;
  if (!isHidden) place(current);
  requestAnimationFrame(() => follow(layer));
}

/** Only when something has moved: to look for a free place takes longer than a frame may. */
function place(tip: NonNullable<typeof current>): void {
  const outline = outlineOf(tip.target);
  if (outline === tip.outline) return;
  tip.outline = outline;
  const { targets, placement } = tip.params;
  // What was free beside a later target may have filled up since.
  if (!placeCallout(tip.layer.querySelector('.callout')!, tip.target, placement)) tip.target = targets[0]!;
}

function chooseTarget(box: HTMLElement, { targets, placement }: TipParams): Element {
  const freeSides = targets.map((target) => placeCallout(box, target, placement));
  const isBest = freeSides.includes(placement) ? (side?: Side) => side === placement : Boolean;
  return targets[freeSides.findIndex(isBest)] ?? targets[0]!;
}

function show(params: TipParams): void {
  hide();
  const layer = document.createElement('div');
  const shownMs = performance.now();
  const onTap = ({ target, timeStamp }: Event) => {
    if (timeStamp - shownMs < DEAF_MS && !(target as Element).closest('button')) return;
    close();
  };
  document.body.append(layer);
  render(tipTemplate(params, onTap), layer);
  const box = layer.querySelector<HTMLElement>('.callout')!;
  const target = chooseTarget(box, params);
  current = { params, target, layer };
  follow(layer);
}

function hide(): void {
  current?.layer.remove();
  current = undefined;
}

/** The learner has read it. */
function close(): void {
  const { params, layer } = current!;
  if (layer.contains(document.activeElement)) panels.active()?.focus({ preventScroll: true });
  hide();
  params.onClose?.();
}

keys.bind({ Escape: close }, () => current?.layer.hidden === false);

/** The bubble of a first-use tip. It comes unasked, so it leaves the focus where it is. A tap on itself and Escape close it. */
export const TipBox: Tips = { show, hide, canPointAt, shownId: () => current?.params.id };
