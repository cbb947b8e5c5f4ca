/*
 * Turns a number of known or mature cards into the bonus it has earned, ready to be linked from
 * the end screen. Each call may open a further one, so it belongs to the end of a session and not
 * to a redraw.
 */
import { CardType } from '../../utils/database/CardType';
import type { CategoryRecord, StoredCard } from '../../utils/database/cardClass';
import { DBDAO } from '../../utils/database/DBDAO';
import { Analytics } from '../../utils/native/Analytics';

export type Bonus = {
  link: string;
  title: string;
  description: string;
  /** The learner is led there without a tap. */
  isMandatory: boolean;
};

function linkOf(category: CategoryRecord, card: StoredCard): string {
  // The category decides first: a dialog is opened as a whole, whatever its card is.
  if (category.type === 'D') return `#dialog/${category.id}/chooseCard`;
  return CardType.isCardPage(card.typeCard) ? `#page/${card.id}` : `#card/${card.id}`;
}

/** Opens the next bonus that so many known ("mem") or mature cards earn. */
export async function unlockBonus(type: 'mem' | 'mature', count: number): Promise<Bonus | undefined> {
  const unlocked = await DBDAO.getUnlocked_Promise(count, type);
  // Nothing earned is a normal outcome and is not tracked.
  if (!unlocked) return undefined;
  Analytics.trackEvent('achievement', 'bonus', type === 'mem' ? 'unLockLearn' : 'unLockMature', count);
  const category = unlocked.cats[0]!;
  const card = unlocked.cards[0]!;
  return {
    link: linkOf(category, card),
    title: category.name,
    description: category.description,
    isMandatory: !!card.tags?.split(',').includes('mandatory'),
  };
}
