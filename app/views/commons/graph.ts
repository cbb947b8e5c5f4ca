import { html, nothing, render, svg } from 'lit-html';
import { byDay, type Curve, type Day } from '../../utils/learning/progressCurves';
import { ChartBaseOptions } from './ChartBaseOptions';

export type GraphOptions = {
  /** What is counted. */
  title: string;
  /** The last one lies in front. */
  series: { name: string; curve: Curve }[];
};

const WIDTH = 320;
const HEIGHT = 120;
/** Room for the lines of the highest and the lowest count. */
const MARGIN = 4;
/** The outline of an area goes on outside the picture, so that only its upper edge shows. */
const OUTSIDE = 5;

const { seriesClasses, tickLabel, tooltipDate } = ChartBaseOptions;

/** Areas over time, as wide and high as the style sheets say. A pointer or a finger on them reads out the counts of a day. */
export function graph({ title, series }: GraphOptions) {
  const days = byDay(series.map(({ curve }) => curve));
  const names = series.map(({ name }) => name);
  const point = (event: PointerEvent) => showTooltip(event, tooltip(dayUnder(event, days), names));
  // A finger that is lifted leaves too, and its learner has yet to read.
  const leave = (event: PointerEvent) => event.pointerType === 'mouse' && showTooltip(event, nothing);
  return html`
    <div class="graph" role="img" aria-label="${title}: ${names.join(', ')}" @pointerdown=${point} @pointermove=${point} @pointerleave=${leave}>
      <p class="graph-title">${title}</p>
      <svg viewBox="0 0 ${WIDTH} ${HEIGHT}" preserveAspectRatio="none">
        ${series.map((_, index) => svg`<path class=${seriesClasses[index]} d=${area(days, index)} />`)}
      </svg>
      <p class="graph-axis">${ticks(days).map((label) => html`<time>${label}</time>`)}</p>
      <div class="graph-tooltip"></div>
    </div>`;
}

const spanOf = (days: Day[]): number => days.at(-1)!.timeMs - days[0]!.timeMs;

/** From 0 at the left edge to 1 at the right one. */
const placeOf = ({ timeMs }: Day, days: Day[]): number => (timeMs - days[0]!.timeMs) / (spanOf(days) || 1);

function area(days: Day[], index: number): string {
  const highest = Math.max(1, ...days.flatMap(({ counts }) => counts));
  const x = (day: Day) => (placeOf(day, days) * WIDTH).toFixed(1);
  const y = ({ counts }: Day) => (HEIGHT - MARGIN - (counts[index]! / highest) * (HEIGHT - 2 * MARGIN)).toFixed(1);
  const line = days.map((day) => `L${x(day)} ${y(day)}`).join('');
  const bottom = HEIGHT + OUTSIDE;
  return `M${-OUTSIDE} ${bottom}V${y(days[0]!)}${line}H${WIDTH + OUTSIDE}V${bottom}Z`;
}

/** The beginning, the middle and the end. */
function ticks(days: Day[]): string[] {
  const spanMs = spanOf(days);
  return [...new Set([0, 0.5, 1].map((place) => tickLabel(days[0]!.timeMs + place * spanMs, spanMs)))];
}

function dayUnder({ currentTarget, clientX }: PointerEvent, days: Day[]): Day {
  const { left, width } = (currentTarget as Element).getBoundingClientRect();
  const distance = (day: Day) => Math.abs(placeOf(day, days) - (clientX - left) / width);
  return days.reduce((nearest, day) => (distance(day) < distance(nearest) ? day : nearest));
}

const tooltip = ({ timeMs, counts }: Day, names: string[]) => html`
  <b>${tooltipDate(timeMs)}</b>
  ${names.map((name, index) => html`<span class=${seriesClasses[index]}>${name}: <b>${counts[index]}</b></span>`)}`;

function showTooltip({ currentTarget }: PointerEvent, content: unknown): void {
  render(content, (currentTarget as Element).querySelector<HTMLElement>('.graph-tooltip')!);
}
