import { html, nothing } from 'lit-html';
import { keyed } from 'lit-html/directives/keyed.js';
import { markup } from '../../app/platform/cleanHtml';
import { STR } from '../../app/utils/localization/STR';
import type { DialogPictures } from '../../app/views/dialog/DialogPictures';
import type { DialogPlayback } from '../../app/views/dialog/DialogPlayback';
import type { DialogView } from '../../app/views/dialog/DialogView';
import { messageTemplate } from '../shell/messageTemplate';
import { dialogActionBarViewTemplate } from './dialogActionBarViewTemplate';
import { dialogContentViewTemplate } from './dialogContentViewTemplate';

const noLines = () =>
  messageTemplate(html`<p>${STR.dialogEmpty}</p>`, {
    mood: 'asleep',
    answer: html`<a class="btn btn-main" href="#dialog">${STR.menuDialog}</a>`,
  });

const progress = ({ lines, currentPlayingIndex }: DialogPlayback) => html`
  <div class="dialog-progress" aria-hidden="true">
    ${lines.map((_, index) => html`<i class=${index <= currentPlayingIndex ? 'is-reached' : ''}></i>`)}
  </div>`;

/** Each picture is an element of its own, so that it makes its entrance. */
function stage(pictures: DialogPictures) {
  const { address, creditHtml } = pictures.shown ?? {};
  // Without a network the stand-in fails too, and the browser would draw a broken frame.
  const replace = ({ target }: Event) => {
    (target as HTMLElement).hidden = true;
    pictures.showStandIn();
  };
  return html`
    <figure class="dialog-stage">
      ${address ? keyed(address, html`<img src=${address} alt="" @error=${replace}>`) : nothing}
      ${creditHtml ? html`<figcaption class="dialogLicence">${STR.imageBy} ${markup(creditHtml)}</figcaption>` : nothing}
    </figure>`;
}

export function dialogViewTemplate(view: DialogView) {
  const { playback, isChoosing } = view;
  if (!playback.lines.length) return noLines();
  return html`
    <div id="dialogContentContainer" class="screen ${isChoosing ? '' : 'is-scene'} ${playback.mode === 'silent' ? '' : 'is-sounding'}">
      ${isChoosing ? nothing : progress(playback)}
      <ol id="dialogContent">${dialogContentViewTemplate(view)}</ol>
      ${isChoosing ? nothing : stage(view.pictures)}
      ${dialogActionBarViewTemplate(view)}
    </div>`;
}
