import { html, nothing } from 'lit-html';
import { markup } from '../../app/platform/cleanHtml';
import { byDay } from '../../app/utils/learning/progressCurves';
import { fillText, STR } from '../../app/utils/localization/STR';
import { Leaderboards } from '../../app/utils/social/Leaderboards';
import { ChartBaseOptions } from '../../app/views/commons/ChartBaseOptions';
import { graph } from '../../app/views/commons/graph';
import type { Bonus } from '../../app/views/learn/bonus';
import type { SessionEnd } from '../../app/views/learn/SessionEnd';
import { learnedLanguage } from '../commons/learnedLanguage';

type Result = NonNullable<SessionEnd['result']>;

const reviewText = ({ isMoreDue }: Result) => html`<p>${isMoreDue ? STR.noMoreCardsToReviewLimited : STR.noMoreCardsToReview}</p>`;

const resultText = (result: Result, isReview: boolean) => html`${isReview ? reviewText(result) : nothing}${markup(result.messageHtml)}`;

const streakBadge = (tomorrow: number) => html`
  <div class="streak">
    <b class="inner-streak-value icon">${tomorrow}</b>
    ${tomorrow > 1 ? html`<p class="tomorrow_learning_streak">${fillText(STR.TomorrowLearningStreak, { NUM_DAYS: tomorrow })}</p>` : nothing}
  </div>`;

/** Without a network, the browser would draw an empty frame. */
const hidePicture = ({ target }: Event) => ((target as HTMLElement).hidden = true);

const bonusRow = ({ link, title, description }: Bonus) => html`
  <div>
    <p class="bonusMsg">${STR.bonusWinned}</p>
    <ul id="end-bonuslink" class="content-list">
      <li>
        <a class="row" href=${link} data-reverse="false">
          <img src="data/assets/images/category/bonus.svg" alt="" @error=${hidePicture} />
          <div><h2>${title}</h2><p>${description}</p></div>
        </a>
      </li>
    </ul>
  </div>`;

function progressGraph({ progress, known, mature, isMoreDue }: Result) {
  if (!progress || progress.known.length < ChartBaseOptions.leastPoints) return nothing;
  const names = [STR.statGraphProgressLabelCardKnown, STR.statGraphProgressLabelCardMature];
  return html`
    <figure class="statGraphProgress">
      ${graph({ title: STR.statGraphProgressLabelNbCard, names, days: byDay([progress.known, progress.mature]) })}
      <figcaption>
        <span class="known">${known} ${STR.progressionLearned}</span>
        <span class="lasting">${mature} ${STR.progressionLongTerm}</span>
        ${isMoreDue ? nothing : html`<a class="btn-showgraph" href="#statistic/graphProgress" data-reverse="false">${STR.showBiggerGraph}</a>`}
      </figcaption>
    </figure>`;
}

const homeLink = (className: string) => html`<a class="btn ${className}" href="#index" data-reverse="true">${STR.menuHome}</a>`;

const continueButton = (end: SessionEnd) => html`
  <button class="btn btn-main btn-continue-reviewing" ?disabled=${end.isContinuing} @click=${() => end.continueReviewing()}>
    ${STR.btnContinueReviewingStr}</button>`;

const leaderboardButton = (end: SessionEnd) =>
  Leaderboards.isGameServicesAvailableAndEnabled()
    ? html`<button class="btn btn-leaderboard" @click=${() => end.openLeaderboards()}>${STR.Leaderboard}</button>`
    : nothing;

const actions = ({ isMoreDue }: Result, end: SessionEnd) =>
  isMoreDue ? html`${homeLink('')}${continueButton(end)}` : html`${leaderboardButton(end)}${homeLink('btn-main')}`;

const results = (result: Result, end: SessionEnd) => html`
  ${streakBadge(result.nextStreak)}
  ${end.bonus ? bonusRow(end.bonus) : progressGraph(result)}
  <div class="actions">${actions(result, end)}</div>`;

/** The buttons come with the results: none may take another's place under the learner's thumb. */
export const sessionEndTemplate = (end: SessionEnd) => html`
  <div class="screen">
    <div class="message">
      <div class="message-icon message-teacher is-glad"></div>
      <div class="message-content" role="status">
        <p lang=${learnedLanguage()}>${STR.endLearnPraise}</p>
        ${end.result ? resultText(end.result, end.isReview) : html`<p class="dots">${STR.whileLoadingCaption}</p>`}
      </div>
    </div>
    ${end.result ? results(end.result, end) : nothing}
  </div>`;
