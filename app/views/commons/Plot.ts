import type { Day } from '../../utils/learning/progressCurves';

export type TimeRange = { fromMs: number; toMs: number };

export const WIDTH = 320;
export const HEIGHT = 120;
/** Room for the lines of the highest and the lowest count. */
const MARGIN = 4;
const MOST_STEPS = 5;

export const rangeOf = (days: Day[]): TimeRange => ({ fromMs: days[0]?.timeMs ?? 0, toMs: days.at(-1)?.timeMs ?? 0 });

/** Where days and counts lie in the picture of a graph. */
export class Plot {
  readonly fromMs: number;
  readonly toMs: number;
  /** The days in the picture. */
  readonly days: Day[];
  /** Those, and the one beyond each edge, to which their line leads. */
  readonly outline: Day[];
  /** Round counts for the y axis, from 0 up. */
  readonly steps: number[];
  readonly #top: number;

  /** With an axis, the picture ends at its highest step; without one, at the highest count. */
  constructor(all: Day[], { fromMs, toMs } = rangeOf(all), hasAxis = false) {
    this.fromMs = fromMs;
    this.toMs = toMs;
    this.days = all.filter(({ timeMs }) => timeMs >= fromMs && timeMs <= toMs);
    this.outline = all.filter((day, index) => (all[index + 1] ?? day).timeMs >= fromMs && (all[index - 1] ?? day).timeMs <= toMs);
    const highest = Math.max(1, ...this.outline.flatMap(({ counts }) => counts));
    this.steps = stepsUpTo(highest);
    this.#top = hasAxis ? this.steps.at(-1)! : highest;
  }

  x = (timeMs: number): number => ((timeMs - this.fromMs) / (this.toMs - this.fromMs || 1)) * WIDTH;
  y = (count: number): number => HEIGHT - MARGIN - (count / this.#top) * (HEIGHT - 2 * MARGIN);
}

/** Steps of 1, 2, 5, 10, 20, … */
function stepsUpTo(highest: number): number[] {
  const power = 10 ** Math.max(0, Math.floor(Math.log10(highest / MOST_STEPS)));
  const step = power * [1, 2, 5, 10].find((factor) => factor * power * MOST_STEPS >= highest)!;
  return Array.from({ length: Math.ceil(highest / step) + 1 }, (_, index) => index * step);
}

/** From 0 at the left edge of the picture to 1 at its right one, for a listener on an element around it. */
export function placeOf({ currentTarget, clientX }: PointerEvent): number {
  const { left, width } = (currentTarget as Element).querySelector('.graph-plot')!.getBoundingClientRect();
  return Math.min(1, Math.max(0, (clientX - left) / width));
}
