import { html } from 'lit-html';
import { CONST } from '../../app/utils/constants/Constants';
import { STR } from '../../app/utils/localization/STR';
import { type LookUp, lookUps } from '../../app/views/explore/lookUps';
import type { SearchView } from '../../app/views/explore/SearchView';
import { PACKAGED_PICTURES } from '../commons/categoryPicture';
import { listCardsViewTemplate } from '../commons/listCardsViewTemplate';
import { rowActionViewTemplate } from '../commons/rowActionViewTemplate';
import { rowPicture } from '../commons/rowPicture';
import { failedTemplate } from '../shell/failedTemplate';
import { messageTemplate } from '../shell/messageTemplate';

const MISSING_WORD_PAGE = 140700;

const lookUpRow = (lookUp: LookUp, view: SearchView) => html`
  <li>
    <a class="row external" href=${lookUp.address} target="_blank" rel="noopener" data-provider=${lookUp.provider}
      @click=${(tap: Event) => view.trackExternalSearch(tap, lookUp)}>
      ${rowPicture(PACKAGED_PICTURES + lookUp.picture)}<div><h2>${lookUp.name}</h2><p>${lookUp.line}</p></div><i class="icon"></i>
    </a>
  </li>`;

const otherWays = (term: string) => [
  rowActionViewTemplate({
    link: `card/new/${CONST.USER_CARDS_ROOT_CAT_ID}/${encodeURIComponent(term)}`,
    iconName: 'add',
    caption: STR.AddNewCard,
    line: `${STR.CreateNewCardFor} ${term}`,
  }),
  rowActionViewTemplate({ link: `page/${MISSING_WORD_PAGE}`, iconName: 'help', caption: STR.MissingWord, line: STR.MissingWordSub }),
];

const nothingFound = () => html`
  <div class="message">
    <div class="message-content" role="status">${STR.NothingFound}</div>
    <div class="message-icon message-teacher"></div>
  </div>`;

export function searchViewTemplate(view: SearchView) {
  const { term, rows } = view;
  if (view.hasFailed) return failedTemplate(() => void view.answer());
  if (!term) return messageTemplate(html`<p>${STR.ClickToSearch}</p>`);
  return html`
    <div class="search-results explore-lists" @click=${view.list.onTap}
      @touchstart=${{ handleEvent: () => view.unFocusSearchInput(), passive: true }}>
      ${rows.length ? listCardsViewTemplate(rows) : nothingFound()}
      <ul class="content-list">${lookUps(term).map((lookUp) => lookUpRow(lookUp, view))}</ul>
      <ul class="content-list">${otherWays(term)}</ul>
    </div>`;
}
