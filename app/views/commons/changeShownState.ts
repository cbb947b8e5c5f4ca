import type { Card } from '../../models/Card';
import type { CardMode, CardState } from '../../utils/constants/cards';

/** Moves the card on from the state that its button shows. If a sync has changed that state, the card is only brought up to date. */
export async function changeShownState(card: Card, shown: CardState, mode?: CardMode): Promise<void> {
  await card.reload();
  if (card.state === shown) await card.changeState(shown, mode);
}
