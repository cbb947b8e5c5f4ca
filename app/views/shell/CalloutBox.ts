import { render } from 'lit-html';
import { calloutTemplate } from '../../../templates/shell/calloutTemplate';
import { keys } from '../../platform/keys';
import type { CalloutParams } from '../../utils/base/CalloutParams';
import { AppView } from './AppView';
import { placeCallout } from './placeCallout';

let current: { target: HTMLElement; layer: HTMLElement; end: AbortController } | undefined;

const place = () => placeCallout(current!.layer.querySelector('.callout')!, current!.target);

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
