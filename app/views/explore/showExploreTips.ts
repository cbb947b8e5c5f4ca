/*
 * Decides which tips fit the category on show, once its screen has come to rest. General tips
 * depend on how often the app was used, the others on the category and on whether it has cards.
 */
import { CONST } from '../../utils/constants/Constants';
import { STR } from '../../utils/localization/STR';
import { Tutorial } from '../../utils/social/Tutorial';
import { CachedVariable } from '../../utils/variables/CachedVariable';
import type { ExploreView } from './ExploreView';

const DELAY_MS = 1000;
/** The first start has tips enough. */
const FROM_START = 2;

/**
 * `undefined` is in the type so that `includes` accepts a place without a category id.
 */
const listsWithTip: (string | undefined)[] = [CONST.CATEGORY_CARDS_TO_REVIEW, CONST.CATEGORY_CARDS_TO_LEARN];

/** Offers the tips that go with what the browser shows. */
export function showExploreTips({ el, list, options: { categoryParentId, indexMin } }: ExploreView): void {
  if (Number(CachedVariable.get(CONST.TOTAL_APP_USAGES_VARIABLE)) >= FROM_START) {
    Tutorial.prepareExploreTooltips();
    Tutorial.cleanAndDisplayTooltip('#explore');
  }
  // The favourites tip is prepared and shown under this same id.
  const id = `explore/${categoryParentId}`;
  if (indexMin !== undefined && list.cards.length && listsWithTip.includes(categoryParentId)) Tutorial.showDelayedTooltip(id, DELAY_MS);

  // Found only when the empty-list message has been drawn, as the tip needs an element to point
  // at.
  const target = el.querySelector('.list-empty-message .message-teacher');
  if (!target || categoryParentId !== CONST.CATEGORY_CARDS_FAVOURITED) return;
  Tutorial.prepareFavouritesTooltip(id, { target, content: STR.tooltipNoFavouriteCards, placement: 'bottom' });
  Tutorial.showDelayedTooltip(id, DELAY_MS);
}
