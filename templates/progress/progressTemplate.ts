import { html } from 'lit-html';
import { markup } from '../../app/platform/cleanHtml';
import { CONST } from '../../app/utils/constants/Constants';
import { STR } from '../../app/utils/localization/STR';
import { Leaderboards } from '../../app/utils/social/Leaderboards';
import type { ProgressView } from '../../app/views/progress/ProgressView';
import { linkListTemplate } from './linkListTemplate';
import { statisticLinks } from './statisticTemplate';

const message = ({ texts, counters }: ProgressView) => html`
  <div class="message progress-message">
    <div class="message-icon message-teacher ${counters?.known ? 'is-glad' : ''}"></div>
    <div class="message-content" role="status">
      ${texts ? markup(texts.messageHtml) : html`<p class="dots"><span class="only-heard">${STR.whileLoadingCaption}</span></p>`}
    </div>
  </div>`;

const counter = (kind: string, label: string, value?: number) =>
  html`<li class=${kind}><i class="icon"></i><b>${value ?? '?'}</b> ${label}</li>`;

const figures = ({ counters, showMoreInfo }: ProgressView) => html`
  <div class="progress-figures">
    <ul class="stats">
      ${counter('flashcards-learned', STR.progressionLearned, counters?.known)}
      ${counter('flashcards-longterm', STR.progressionLongTerm, counters?.mature)}
      ${counter('flashcards-streak', STR.progressionStreak, counters?.streak)}
    </ul>
    <button class="btn-flat" aria-haspopup="dialog" @click=${showMoreInfo}>${STR.moreInfo} <span aria-hidden="true">+</span></button>
  </div>`;

const links = ({ hasBonuses, showGameCenter }: ProgressView) =>
  linkListTemplate([
    hasBonuses && { icon: 'icon-bonus', title: STR.BonusCat, href: `#explore/1/${CONST.CATEGORY_BONUSES}` },
    ...statisticLinks().reverse(),
    { icon: 'icon-backup', title: STR.SaveProgressTitle, href: '#config' },
    Leaderboards.isGameServicesAvailableAndEnabled() && {
      icon: 'icon-scoreboards',
      title: STR.Leaderboard,
      titleClass: 'leaderboard-settings',
      onTap: showGameCenter,
    },
  ]);

export const progressTemplate = (view: ProgressView) =>
  html`<div class="screen progress-screen">${message(view)}${figures(view)}${links(view)}</div>`;
