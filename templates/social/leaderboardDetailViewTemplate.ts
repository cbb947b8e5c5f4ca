/*
 * Draws the ranking for one metric, a podium above a list of players. An empty podium gives way to
 * a message that the list is empty, while an empty list is left out without a word.
 */
import { html, nothing } from 'lit-html';
import { STR } from '../../app/utils/localization/STR';
import { metricLabel, type Player, type Ranking } from '../../app/views/social/ranking';
import { messageTemplate } from '../shell/messageTemplate';

const podClasses = ['first', 'second', 'third'];

/**
 * Places count from 1, so place 1 takes podClasses[0], 'first'. The podium must hold no place
 * beyond 3, which would find no class.
 */
const podiumPlace = ({ place, name, avatar, value }: Player) => html`
  <li class=${podClasses[place - 1]!}>
    <img src="images/${avatar}" alt="" />
    <bdi class="player-name">${name}</bdi>
    <b class="player-value">${value}</b>
    <span class="player-place" aria-hidden="true">${place}</span>
  </li>`;

/**
 * The value attribute keeps the item's real place, so a list that begins at 4 is not counted from
 * 1.
 */
const row = ({ place, name, avatar, value }: Player) => html`
  <li value=${place}>
    <div class="row">
      <span class="player-place">${place}</span>
      <img src="images/${avatar}" alt="" />
      <div><bdi class="player-name">${name}</bdi></div>
      <b class="player-value">${value}</b>
    </div>
  </li>`;

export const leaderboardDetailViewTemplate = (metric: string, { podiumList, userList }: Ranking) => html`
  <div class="screen ranking">
    <h2 class="metric-label">${metricLabel(metric)}</h2>
    ${podiumList.length ? html`<ol class="podium">${podiumList.map(podiumPlace)}</ol>` : messageTemplate(html`<p>${STR.ListEmpty}</p>`)}
    ${userList.length ? html`<ol class="content-list">${userList.map(row)}</ol>` : nothing}
  </div>`;
