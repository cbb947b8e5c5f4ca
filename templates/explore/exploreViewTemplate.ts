import { html, nothing } from 'lit-html';
import { Localization } from '../../app/utils/localization/Localization';
import { STR } from '../../app/utils/localization/STR';
import { ZorvwebUtils } from '../../app/utils/social/ZorvwebUtils';
import { showBonusLocked } from '../../app/views/commons/showBonusLocked';
import type { ExploreView } from '../../app/views/explore/ExploreView';
import { toRowCard } from '../../app/views/explore/toRowCard';
import { listCardsViewTemplate } from '../commons/listCardsViewTemplate';
import { listCategoriesViewTemplate } from '../commons/listCategoriesViewTemplate';
import { listDynamicCategoriesViewTemplate } from '../commons/listDynamicCategoriesViewTemplate';
import { messageTemplate } from '../shell/messageTemplate';
import { categoryActionsTemplate } from './categoryActionsTemplate';
import { chatRowTemplate } from './chatRowTemplate';
import { exploreListSelection } from './exploreListSelection';

const missingTemplate = () =>
  messageTemplate(html`<p>${STR.categoryNotFound}</p>`, {
    mood: 'asleep',
    answer: html`<a class="btn btn-main" href="#explore" data-reverse="true">${STR.theCategories}</a>`,
  });

const emptyTemplate = () => html`<div class="list-empty-message">${messageTemplate(html`<p>${STR.ListEmpty}</p>`)}</div>`;

const cardsTemplate = ({ list, globalstate, isInReviewList }: ExploreView) => html`
  <div @click=${list.onTap}>
    ${list.selectable.length ? exploreListSelection(globalstate) : nothing}
    ${listCardsViewTemplate(list.cards.map(toRowCard), isInReviewList)}
  </div>`;

export function exploreViewTemplate(view: ExploreView) {
  if (!view.contents) return missingTemplate();
  const { parentCategory, childCategories, cards, subLists, isEmpty } = view.contents;
  const { models, descendantLevel } = childCategories;
  return html`
    <div class="explore-lists" @click=${showBonusLocked}>
      ${parentCategory ? categoryActionsTemplate(parentCategory) : nothing}
      ${parentCategory || Localization.LOCALIZED.B2B || !ZorvwebUtils.hasSite() ? nothing : chatRowTemplate()}
      ${isEmpty ? emptyTemplate() : nothing}
      ${cards.length ? cardsTemplate(view) : nothing}
      ${models.length ? listCategoriesViewTemplate(models, descendantLevel) : nothing}
      ${subLists.length ? listDynamicCategoriesViewTemplate(subLists, descendantLevel) : nothing}
    </div>`;
}
