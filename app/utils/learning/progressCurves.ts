import { clock } from '../../platform/clock';
import type { StatRow } from '../database/dao/statistics';

/** Oldest first. */
export type Curve = [timeMs: number, count: number][];

const LEAD_MS = 600_000;

/** From 0 up to the newest row. A total that fell for a while stays level: what was learned is not taken back. */
export function toCurve(rows: StatRow[]): Curve {
  const curve: Curve = [];
  for (const { date, value } of rows) {
    const [lastDate, last] = curve.at(-1) ?? [null, 0];
    if (date !== lastDate) curve.push([date, Math.max(last, Number.parseInt(value, 10))]);
  }
  const start = Math.min(clock.now(), curve[0]?.[0] ?? Number.POSITIVE_INFINITY) - LEAD_MS;
  return [[start, 0], ...curve];
}

/** Where each curve stood at the end of a day. `timeMs` is its noon, which no change of the clocks moves to another day. */
export type Day = { timeMs: number; counts: number[] };

/** The days on which one of the curves has a row, oldest first. */
export function byDay(curves: Curve[]): Day[] {
  const points = curves.flatMap((curve, index) => curve.slice(1).map(([timeMs, count]) => ({ timeMs, count, index })));
  const days = new Map<number, number[]>();
  let counts = curves.map(() => 0);
  for (const { timeMs, count, index } of points.sort((a, b) => a.timeMs - b.timeMs)) {
    counts = counts.with(index, count);
    days.set(new Date(timeMs).setHours(12, 0, 0, 0), counts);
  }
  return Array.from(days, ([timeMs, counts]) => ({ timeMs, counts }));
}
