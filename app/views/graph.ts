import { html, svg } from 'lit-html';
import type { Curve } from '../utils/statistics/progressCurves';

export type GraphOptions = {
  /** What is counted, for who cannot see the graph. */
  title: string;
  /** The style sheets give each class its colour. The last series lies in front. */
  series: { name: string; className: string; curve: Curve }[];
};

const WIDTH = 320;
const HEIGHT = 120;
/** Room for the line over the highest point. */
const TOP = 8;
/** The outline of an area goes on outside the picture, so that only its upper edge shows. */
const OUTSIDE = 5;

/** Areas over time, as wide and high as the style sheets say. */
export function graph({ title, series }: GraphOptions) {
  const points = series.flatMap(({ curve }) => curve);
  const times = points.map(([time]) => time).sort((a, b) => a - b);
  const [start, end] = [times[0]!, times.at(-1)!];
  const highest = Math.max(1, ...points.map(([, count]) => count));

  const x = (time: number) => (((time - start) / (end - start || 1)) * WIDTH).toFixed(1);
  const y = (count: number) => (HEIGHT - (count / highest) * (HEIGHT - TOP)).toFixed(1);
  const area = (curve: Curve) => {
    const line = curve.map(([time, count]) => `L${x(time)} ${y(count)}`).join('');
    const bottom = HEIGHT + OUTSIDE;
    return `M${-OUTSIDE} ${bottom}V${HEIGHT}${line}H${WIDTH + OUTSIDE}V${bottom}Z`;
  };

  const names = series.map(({ name }) => name);
  return html`
    <svg viewBox="0 0 ${WIDTH} ${HEIGHT}" preserveAspectRatio="none" role="img" aria-label="${title}: ${names.join(', ')}">
      ${series.map(({ className, curve }) => svg`<path class=${className} d=${area(curve)} />`)}
    </svg>`;
}
