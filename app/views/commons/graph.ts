import { html, nothing, svg } from 'lit-html';
import { keyed } from 'lit-html/directives/keyed.js';
import type { Day } from '../../utils/learning/progressCurves';
import { STR } from '../../utils/localization/STR';
import { ChartBaseOptions } from './ChartBaseOptions';
import { readOut } from './graphReadOut';
import { HEIGHT, Plot, type TimeRange, WIDTH } from './Plot';

export type GraphOptions = {
  title: string;
  subtitle?: string;
  /** Of the series, in the order of each day's counts. The last one lies in front. */
  names: string[];
  /** Undefined while they load. */
  days?: Day[];
  /** With a title, the y axis is drawn. */
  yTitle?: string;
  hasLegend?: boolean;
  /** The time on show; all days unless given. */
  range?: TimeRange;
  /** The time that is being chosen. */
  selection?: TimeRange;
};

/** The outline of an area goes on outside the picture, so that only its upper edge shows. */
const OUTSIDE = 5;

const { seriesClasses, tickLabel } = ChartBaseOptions;

/** Areas over time, as wide and high as the style sheets say. A pointer, a finger or the arrow keys read out the counts of a day. */
export function graph({ title, subtitle, names, days, yTitle, hasLegend, range, selection }: GraphOptions) {
  const plot = new Plot(days ?? [], range, !!yTitle);
  const { point, leave, step } = readOut(plot, names);
  // What was read out belongs to the picture that it was read from.
  const anew = (content: unknown) => keyed(`${plot.fromMs} ${plot.toMs}`, content);
  return html`
    <div class="graph" role="group" tabindex="0" aria-label="${title}${STR.colon} ${names.join(', ')}" aria-busy=${!days}
      @pointerdown=${point} @pointermove=${point} @pointerleave=${leave} @keydown=${step}>
      <p class="graph-title">${title}</p>
      ${subtitle ? html`<p class="graph-subtitle">${subtitle}</p>` : nothing}
      ${yTitle ? yAxis(yTitle, plot) : nothing}
      <div class="graph-plot">
        <svg viewBox="0 0 ${WIDTH} ${HEIGHT}" preserveAspectRatio="none" aria-hidden="true">
          ${yTitle ? plot.steps.map((count) => gridLine(plot.y(count))) : nothing}
          ${plot.outline.length ? names.map((_, index) => svg`<path class=${seriesClasses[index]} d=${area(plot, index)} />`) : nothing}
          ${selection ? band(plot, selection) : nothing}
          ${anew(svg`<g class="graph-mark"></g>`)}
        </svg>
        ${days ? nothing : html`<p class="graph-loading dots">${STR.whileLoadingCaption}</p>`}
      </div>
      <p class="graph-axis" aria-hidden="true">${ticks(plot).map((label) => html`<time>${label}</time>`)}</p>
      ${anew(html`<div class="graph-tooltip" role="status"></div>`)}
    </div>
    ${hasLegend ? html`<figcaption>${names.map((name, index) => html`<span class=${seriesClasses[index]}>${name}</span>`)}</figcaption>` : nothing}`;
}

const yAxis = (title: string, { steps }: Plot) => html`
  <p class="graph-y-title">${title}</p>
  <ol class="graph-y-axis" aria-hidden="true">${steps.map((count) => html`<li>${count}</li>`)}</ol>`;

const gridLine = (y: number) => svg`<line class="graph-grid" x2=${WIDTH} y1=${y} y2=${y} />`;

const band = (plot: Plot, { fromMs, toMs }: TimeRange) =>
  svg`<rect class="graph-selection" x=${plot.x(fromMs)} width=${plot.x(toMs) - plot.x(fromMs)} height=${HEIGHT} />`;

function area(plot: Plot, index: number): string {
  const y = ({ counts }: Day) => plot.y(counts[index]!).toFixed(1);
  const line = plot.outline.map((day) => `L${plot.x(day.timeMs).toFixed(1)} ${y(day)}`).join('');
  const bottom = HEIGHT + OUTSIDE;
  return `M${-OUTSIDE} ${bottom}V${y(plot.outline[0]!)}${line}H${WIDTH + OUTSIDE}V${bottom}Z`;
}

/** The beginning, the middle and the end. */
function ticks({ fromMs, toMs, outline }: Plot): string[] {
  const spanMs = toMs - fromMs;
  return outline.length ? [...new Set([0, 0.5, 1].map((place) => tickLabel(fromMs + place * spanMs, spanMs)))] : [];
}
