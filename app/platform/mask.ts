import { html, render } from 'lit-html';

const app = () => document.querySelectorAll<HTMLElement>('#mainView, #sideMenu, #start-wizard-view');

let busyTimer: ReturnType<typeof setTimeout> | undefined;

/** Holds the app back while something in front of it wants an answer or takes time. There is one mask for all. */
export const mask = {
  /** Nothing behind can be reached, by finger, key or screen reader. */
  block() {
    for (const part of app()) part.inert = true;
  },

  unblock() {
    for (const part of app()) part.inert = false;
  },

  isBlocked: () => [...app()].some((part) => part.inert),

  /** Says that the app works. It goes by itself after `limitMs`, when one is given; the work goes on. */
  busy(text: string, limitMs?: number) {
    mask.block();
    render(html`<p class="message-content dots" role="status">${text}</p>`, layer());
    layer().hidden = false;
    clearTimeout(busyTimer);
    if (limitMs) busyTimer = setTimeout(mask.idle, limitMs);
  },

  idle() {
    clearTimeout(busyTimer);
    if (layer().hidden) return;
    layer().hidden = true;
    mask.unblock();
  },
};

const layer = () => document.querySelector<HTMLElement>('#busy')!;
