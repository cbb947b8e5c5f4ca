import { html } from 'lit-html';
import { STR } from '../../app/utils/localization/STR';
import type { RoadPlayer } from '../../app/views/road/RoadPlayer';
import type { RoadView } from '../../app/views/road/RoadView';
import { cardDetailTemplate } from './cardDetailTemplate';
import { roadSettingsTemplate } from './roadSettingsTemplate';

function progress({ isPlaying, list }: RoadPlayer) {
  const percent = list?.progress ?? 0;
  return html`
    <div class="road-progress ${isPlaying ? '' : 'invisible_class'}" role="progressbar" aria-label=${STR.roadProgress} aria-valuenow=${Math.round(percent)}>
      <div class="meter-progress" style="width: ${percent}%"></div>
    </div>`;
}

/** Play and pause are one button, so that it keeps the focus. */
function actionBar(view: RoadView) {
  const { player, settings, hasVoice } = view;
  return html`
    <div class="actions road-action-bar">
      <button class="btn-icon icon btn--settings" aria-label=${STR.settings} aria-expanded=${settings.isShown}
        @click=${() => view.toggleSettings()}></button>
      <button class="btn-icon icon btn--previous ${player.list?.hasPrevious ? '' : 'invisible_class'}" aria-label=${STR.roadPrevious}
        @click=${() => player.gotoPreviousCard()}></button>
      <button class="btn-icon icon btn-finish" aria-label=${STR.roadFinish} @click=${() => view.stop()}></button>
      <button class="btn-icon icon ${player.isPlaying ? 'btn-pause' : 'btn-play'}" aria-label=${player.isPlaying ? STR.dialogPause : STR.dialogPlay}
        ?disabled=${!hasVoice} @click=${() => view.playOrPause()}></button>
    </div>`;
}

export const roadViewTemplate = (view: RoadView) => html`
  <div class="screen road">
    ${
      view.settings.isShown
        ? roadSettingsTemplate(view)
        : html`${progress(view.player)}<div class="road-contents">${cardDetailTemplate(view)}</div>`
    }
    ${actionBar(view)}
  </div>`;
