import { CONST } from '../../utils/constants/Constants';
import { DynValues } from '../../utils/database/DynValues';
import { Localization } from '../../utils/localization/Localization';
import type { StringKey } from '../../utils/localization/STR';
import { Tutorial } from '../../utils/social/Tutorial';

export type MenuEntry = {
  id: string;
  label: StringKey;
  href: string;
  /** For an entry that leads to no screen: its `href` is "#". */
  onTap?: () => void;
  /** Number of cards to review, or "+" where new ones can be learned. */
  badge?: string;
  onBadgeTap?: (tap: Event) => void;
};

/** The learn entry of both menus leads to what is worth doing now. */
export function learnEntry(id: string, nbToReview: number): MenuEntry {
  if (!DynValues.isDoReview(nbToReview)) return { id, label: 'Learn', href: '#learn/stack', badge: '+' };
  const badge = DynValues.getNbCardsToReviewLimitedStr(nbToReview);
  return { id, label: 'Review', href: '#learn/review', badge, onBadgeTap: (tap) => tellFullCount(tap, nbToReview) };
}

/** The badge stops counting at what one review can take. */
function tellFullCount(tap: Event, nbToReview: number): void {
  if (nbToReview <= CONST.MAX_NB_CARDS_TO_REVIEW || !Tutorial.isActivated()) return;
  // The review that the link opens would take the tip away at once.
  tap.preventDefault();
  const badge = tap.target as Element;
  const label = badge.closest('#sideMenu a')?.querySelector('.navbar-label');
  Tutorial.prepareReviewCounterTooltip({ target: label ?? badge, content: `${nbToReview}`, placement: label ? 'right' : 'top' });
  Tutorial.cleanAndDisplayTooltip('review_counter_tooltip');
}

/** A menu draws at each new count of cards to review, in a new language and after a change of course. */
export function onMenuChange(draw: (nbToReview: number) => void): void {
  let count: number | undefined;
  const redraw = () => count !== undefined && draw(count);
  DynValues.on(CONST.TRIGGER_EVENTS.EVENT_NUM_CARDS_REVIEW_UPDATED, (nbToReview) => {
    count = nbToReview;
    redraw();
  });
  Localization.on('STRChanged', redraw);
  Localization.on(CONST.TRIGGER_EVENTS.EVENT_APP_SWITCH_REFRESH_UI, redraw);
}
