import { html, type TemplateResult } from 'lit-html';
import { clock } from '../../platform/clock';
import { Util } from '../base/Util';
import { CONST } from '../constants/Constants';
import type { StatRow } from '../database/dao/statistics';
import { fillText, STR } from '../localization/STR';

const MAX_DAYS = 90;

const dayText = (date: Date) => `${date.getDate()}/${date.getMonth() + 1}/${date.getFullYear()}`;

const remark = (className: string, text: string) => html`<tr><td colspan="4" class=${className}>${text}</td></tr>`;

const entry = ({ name, value }: StatRow, date: Date, streak: TemplateResult) => html`
  <tr>
    <td>${dayText(date)}</td>
    <td>${name === CONST.NAMED_STATS.STAT_NUM_CARDS_KNOWN ? STR.Learn : STR.Review}</td>
    <td>${Math.round(Number(value))}</td>
    ${streak}
  </tr>`;

/** What was learned on each day, newest first, back to the break that ended the streak before this one. */
function entries(rows: StatRow[], streak: number): TemplateResult[] {
  const drawn: TemplateResult[] = [];
  let later = new Date(clock.now());
  let days = 0;
  for (const row of rows.toReversed()) {
    const date = new Date(row.date);
    const gap = Util.getDaysBetweenDates(later, date);
    if (gap > 1) {
      const broken = fillText(STR.learningStreakBrokenShortMSG, { diffInDays: gap });
      drawn.push(entry(row, date, html`<td class="red_error_field">${broken}</td>`));
      const dates = { date1: dayText(date), date2: dayText(later) };
      return [...drawn, remark('red_error_field', fillText(STR.learningStreakBrokenLongMSG, dates))];
    }
    if (gap === 1 || days === 0) days++;
    drawn.push(entry(row, date, html`<td class="green_ok_field">${Math.max(1, streak - days + 1)}</td>`));
    if (days === MAX_DAYS) return [...drawn, remark('green_ok_field', fillText(STR.learningStreakResultsAge, { maxDays: MAX_DAYS }))];
    later = date;
  }
  return drawn;
}

export const streakHistory = (rows: StatRow[], streak: number): TemplateResult => html`
  <table class="config-table restrainedContainer streak-history">
    <tr><th>${STR.learningStreakDate}</th><th>${STR.learningStreakAction}</th><th>${STR.learningStreakValue}</th><th>${STR.learningStreakDays}</th></tr>
    ${rows.length ? entries(rows, streak) : remark('red_error_field', STR.learningStreakNoData)}
  </table>
  ${rows.length ? html`<p>${STR.learningStreakResultsAgeInfo}</p>` : ''}`;
