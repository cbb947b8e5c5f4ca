import { DAY_MS } from '../../utils/base/dates';
import { getLocale } from '../../utils/localization/dates';

const format = (timeMs: number, parts: Intl.DateTimeFormatOptions): string => new Intl.DateTimeFormat(getLocale(), parts).format(timeMs);

const dayLabel = (timeMs: number): string => format(timeMs, { day: 'numeric', month: 'short' });
const yearLabel = (timeMs: number): string => format(timeMs, { year: 'numeric' });
const monthLabel = (timeMs: number): string => `${format(timeMs, { month: 'short' })} '${yearLabel(timeMs).slice(-2)}`;

/** What all graphs of the learner's progress have in common. */
export const ChartBaseOptions = {
  /** In the order of the series. The style sheets give each class its colour. */
  seriesClasses: ['known', 'lasting'],

  /** Worth a graph: two days besides today, and the point from which all curves start. */
  leastPoints: 4,

  /** A time on an axis of that length: its day, its month or its year. */
  tickLabel(timeMs: number, spanMs: number): string {
    if (spanMs < 90 * DAY_MS) return dayLabel(timeMs);
    return spanMs < 3 * 365 * DAY_MS ? monthLabel(timeMs) : yearLabel(timeMs);
  },

  /** The time of the point that the learner asks about. */
  tooltipDate: dayLabel,
};
