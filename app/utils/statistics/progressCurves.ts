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
