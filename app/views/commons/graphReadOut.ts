import { html, nothing, render, svg } from 'lit-html';
import type { Day } from '../../utils/learning/progressCurves';
import { STR } from '../../utils/localization/STR';
import { ChartBaseOptions } from './ChartBaseOptions';
import { HEIGHT, type Plot, placeOf, WIDTH } from './Plot';

const { seriesClasses, tooltipDate } = ChartBaseOptions;

const arrows: Record<string, number> = { ArrowLeft: -1, ArrowRight: 1 };

/** The listeners of a graph that mark a day and tell its counts. */
export function readOut(plot: Plot, names: string[]) {
  let shown: Day | undefined;

  function show({ currentTarget }: Event, day?: Day): void {
    const part = (selector: string) => (currentTarget as Element).querySelector<HTMLElement>(selector)!;
    shown = day;
    render(day ? tooltip(day, names) : nothing, part('.graph-tooltip'));
    render(day ? mark(day, plot) : nothing, part('.graph-mark'));
  }

  return {
    point: (event: PointerEvent) => show(event, dayAt(placeOf(event) * WIDTH, plot)),
    // A finger that is lifted leaves too, and its learner has yet to read.
    leave: (event: PointerEvent) => event.pointerType === 'mouse' && show(event),
    step(event: KeyboardEvent): void {
      const step = arrows[event.key];
      if (step) show(event, shown ? (plot.days[plot.days.indexOf(shown) + step] ?? shown) : plot.days.at(-1));
    },
  };
}

function dayAt(x: number, plot: Plot): Day | undefined {
  const distance = ({ timeMs }: Day) => Math.abs(plot.x(timeMs) - x);
  return plot.days.reduce((nearest, day) => (distance(day) < distance(nearest!) ? day : nearest), plot.days[0]);
}

const tooltip = ({ timeMs, counts }: Day, names: string[]) => html`
  <b>${tooltipDate(timeMs)}</b>
  ${names.map((name, index) => html`<span class=${seriesClasses[index]}>${name}${STR.colon} <b>${counts[index]}</b></span>`)}`;

/** A dot is a line: a circle would be stretched with the picture, and WebKit stretches the ends of a line without any length. */
function mark({ timeMs, counts }: Day, plot: Plot) {
  const x = plot.x(timeMs);
  return svg`
    <line x1=${x} x2=${x} y2=${HEIGHT} />
    ${counts.map((count, index) => svg`<path class=${seriesClasses[index]} d="M${x} ${plot.y(count)}h0.01" />`)}`;
}
