import { html, nothing } from 'lit-html';
import { Device } from '../../app/utils/device/Device';
import { STR } from '../../app/utils/localization/STR';
import { graph } from '../../app/views/commons/graph';
import type { StatGraphView } from '../../app/views/progress/StatGraphView';

const progressGraph = ({ chart }: StatGraphView) =>
  graph({
    title: STR.statGraphProgressTitle,
    subtitle: Device.isTouchDevice() ? STR.statGraphProgressSubtitleTouch : STR.statGraphProgressSubtitleClick,
    yTitle: STR.statGraphProgressLabelNbCard,
    names: [STR.statGraphProgressLabelCardKnown, STR.statGraphProgressLabelCardMature],
    hasLegend: true,
    days: chart?.days,
    range: chart?.zoom.range,
    selection: chart?.zoom.selection,
  });

export const statGraphTemplate = (view: StatGraphView) => html`
  <div class="screen progress-screen">
    <figure class="statGraphProgress full-graph" @pointerdown=${view.onPointerDown} @pointermove=${view.onPointerMove}
      @pointerup=${view.onPointerUp} @pointercancel=${view.onPointerCancel}>
      ${progressGraph(view)}
    </figure>
    <p class="only-heard">${STR.statGraphKeys}</p>
    ${view.chart?.zoom.isZoomed ? html`<button class="btn btn-reset-zoom icon" @click=${view.resetZoom}>${STR.statGraphResetZoom}</button>` : nothing}
  </div>`;
