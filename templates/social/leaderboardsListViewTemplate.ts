/*
 * Lists metrics as links to their detail screens, or says that the list is empty.
 */
import { html } from 'lit-html';
import { STR } from '../../app/utils/localization/STR';
import { metricLabel } from '../../app/views/social/ranking';
import { messageTemplate } from '../shell/messageTemplate';

/**
 * The metric is encoded since it becomes part of the route: 'a/b' goes in as 'a%2Fb' and stays one
 * segment.
 */
const row = (metric: string) => html`
  <li>
    <a class="row" href="#leaderBoardDetail/${encodeURIComponent(metric)}" data-reverse="false" aria-label=${metricLabel(metric) || metric}>
      <i class="icon metric-picture" data-metric=${metric}></i>
      <div><h2 class="metric-label">${metricLabel(metric)}</h2></div>
      <i class="icon metric-arrow"></i>
    </a>
  </li>`;

export const leaderboardsListViewTemplate = (metrics: string[]) =>
  metrics.length ? html`<ul class="content-list metrics">${metrics.map(row)}</ul>` : messageTemplate(html`<p>${STR.ListEmpty}</p>`);
