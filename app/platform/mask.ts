import { html, render } from 'lit-html';

const app = () => [...document.querySelectorAll<HTMLElement>('#mainView, #sideMenu, #start-wizard-view')];
const layer = () => document.querySelector<HTMLElement>('#busy')!;

/** A dialog and the work that goes on end apart: the app is free when both have. */
const holds = { dialog: false, work: false };
let busyTimer: ReturnType<typeof setTimeout> | undefined;

function hold(reason: keyof typeof holds, isHeld: boolean): void {
  holds[reason] = isHeld;
  for (const part of app()) part.inert = holds.dialog || holds.work;
}

/** Holds the app back while something in front of it wants an answer or takes time. There is one mask for all dialogs. */
export const mask = {
  /** Nothing behind can be reached, by finger, key or screen reader. */
  block: (): void => hold('dialog', true),
  unblock: (): void => hold('dialog', false),
  isBlocked: () => app().some((part) => part.inert),

  /** Says that the app works. It goes by itself after `limitMs`, when one is given; the work goes on. */
  busy(text: string, limitMs?: number): void {
    hold('work', true);
    render(html`<p class="message-content dots" role="status">${text}</p>`, layer());
    layer().hidden = false;
    clearTimeout(busyTimer);
    if (limitMs) busyTimer = setTimeout(mask.idle, limitMs);
  },

  idle(): void {
    clearTimeout(busyTimer);
    layer().hidden = true;
    hold('work', false);
  },
};
