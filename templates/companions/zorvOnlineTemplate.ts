import { html, nothing } from 'lit-html';
import { markup } from '../../app/platform/cleanHtml';
import { STR } from '../../app/utils/localization/STR';
import { blogAddress, type NewsItem } from '../../app/utils/social/newsFeed';
import type { ZorvOnlineView } from '../../app/views/companions/ZorvOnlineView';
import { rowPicture } from '../commons/rowPicture';
import { loadingTemplate } from '../shell/loadingTemplate';
import { notLoadedTemplate } from './notLoadedTemplate';

const newsRow = ({ title, link, pubDate }: NewsItem) => html`
  <li>
    <a class="row" href=${link ?? nothing} target=${link?.startsWith('#') ? nothing : '_blank'} data-reverse="false">
      ${rowPicture('data/assets/images/category/icon-online.png')}
      <div><h2>${title}</h2><p>${pubDate}</p></div>
    </a>
  </li>`;

function newsArea({ news, language, loadNews }: ZorvOnlineView) {
  if (news === 'loading') return loadingTemplate();
  if (news !== 'failed') return news.length ? html`<ul class="content-list">${news.map(newsRow)}</ul>` : nothing;
  const blog = blogAddress(language);
  return blog
    ? html`<a class="btn btn-main" href=${blog} target="_blank">${STR.KavatriloBlog}</a>`
    : notLoadedTemplate(STR.newsFailed, loadNews);
}

export const zorvOnlineTemplate = (view: ZorvOnlineView) => html`
  <div class="screen">
    <div class="news-intro" @click=${view.onIntroTap}>${markup(view.introHtml)}</div>
    <div id="zorvOnlineNews">${newsArea(view)}</div>
  </div>`;
