import { render } from 'lit-html';
import { calloutTemplate } from '../../../templates/shell/calloutTemplate';
import { keys } from '../../platform/keys';
import type { CalloutParams } from '../../utils/base/CalloutParams';
import { AppView } from './AppView';

/** What stays free between the box and the edge of the page, in pixels. */
const MARGIN = 8;

let current: { target: HTMLElement; layer: HTMLElement; end: AbortController } | undefined;

/** The tight corner touches the target: from above, or from below where there is no room. */
function place(): void {
  const box = current!.layer.querySelector<HTMLElement>('.callout')!;
  const { left, right, top, bottom } = current!.target.getBoundingClientRect();
  const { offsetWidth: width, offsetHeight: height } = box;
  const middle = (left + right) / 2;
  const lastLeft = innerWidth - MARGIN - width;
  const isBelow = top < height + MARGIN;
  const isBefore = left > lastLeft;
  box.classList.toggle('is-below', isBelow);
  box.classList.toggle('is-before', isBefore);
  box.style.top = `${isBelow ? bottom : top - height}px`;
  box.style.left = `${isBefore ? Math.max(MARGIN, middle - width) : Math.min(middle, lastLeft)}px`;
}

function follow({ signal }: AbortController): void {
  for (const event of ['scroll', 'resize']) addEventListener(event, place, { capture: true, passive: true, signal });
  // Later, since the tap that opened it is still on its way through the page.
  setTimeout(() => document.addEventListener('click', CalloutBox.hide, { signal }));
}

/** The app's one small bubble that says something about an element. A tap anywhere and Escape close it, and it goes with its screen. */
export const CalloutBox = {
  /** Takes the place of the one that is open. A second tap on the same element closes it, like any other. */
  show(params: CalloutParams): void {
    const { target } = params;
    if (current?.target === target) return;
    CalloutBox.hide();
    const layer = document.createElement('div');
    document.body.append(layer);
    render(calloutTemplate(params), layer);
    current = { target, layer, end: new AbortController() };
    place();
    follow(current.end);
    layer.querySelector<HTMLElement>('.callout')!.focus({ preventScroll: true });
  },

  hide(): void {
    if (!current) return;
    const { target, layer, end } = current;
    current = undefined;
    end.abort();
    const hadFocus = layer.contains(document.activeElement);
    layer.remove();
    if (hadFocus) target.focus({ preventScroll: true });
  },
};

keys.bind({ Escape: CalloutBox.hide }, () => current !== undefined);
AppView.on('viewShown', CalloutBox.hide);
