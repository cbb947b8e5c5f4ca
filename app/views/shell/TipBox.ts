import { render } from 'lit-html';
import { tipTemplate } from '../../../templates/shell/tipTemplate';
import { keys } from '../../platform/keys';
import { panels } from '../../platform/panels';
import type { TipParams, Tips } from '../../utils/base/TipParams';
import { placeCallout } from './placeCallout';

/** A tap that comes sooner was meant for what the bubble has just covered. */
const DEAF_MS = 200;

let current: { params: TipParams; layer: HTMLElement } | undefined;

function canPointAt(target: Element): boolean {
  if (!target.getClientRects().length || target.closest('[inert]') || getComputedStyle(target).visibility === 'hidden') return false;
  const { top, bottom } = target.getBoundingClientRect();
  const frame = target.closest('.panel')?.getBoundingClientRect() ?? { top: 0, bottom: innerHeight };
  return bottom > frame.top && top < frame.bottom;
}

/** At each frame: no event tells that a list has grown or a card has moved. It waits unseen while its target is out of sight. */
function follow(layer: HTMLElement): void {
  if (!current?.params.target.isConnected) hide();
  if (current?.layer !== layer) return;
  const { target, placement } = current.params;
  const isHidden = !canPointAt(target);
  if (layer.hidden !== isHidden) layer.hidden = isHidden;
  if (!isHidden) placeCallout(layer.querySelector('.callout')!, target, placement);
  requestAnimationFrame(() => follow(layer));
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
  current = { params, layer };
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
