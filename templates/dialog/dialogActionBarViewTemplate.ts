import { html } from 'lit-html';
import { STR } from '../../app/utils/localization/STR';
import type { DialogView } from '../../app/views/dialog/DialogView';

/** Play and pause are one button, so that it keeps the focus. Once the dialog has been heard, finishing is the next step. */
export function dialogActionBarViewTemplate(view: DialogView) {
  const plays = view.playback.mode === 'sequence';
  return html`
    <div class="actions dialog-action-bar ${view.wasHeardToEnd && !plays ? 'is-ended' : ''}">
      <button class="btn icon btn-finish" @click=${() => view.finish()}>${STR.dialogFinish}</button>
      <button class="btn-icon icon ${plays ? 'btn-pause' : 'btn-play'}" aria-label=${plays ? STR.dialogPause : STR.dialogPlay}
        @click=${() => view.playOrPause()}></button>
    </div>`;
}
