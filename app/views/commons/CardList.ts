import type { Card } from '../../models/Card';
import { oneAtATime } from '../../platform/oneAtATime';
import { CONST } from '../../utils/constants/Constants';
import type { CardMode, CardState } from '../../utils/constants/cards';
import { DBDAO } from '../../utils/database/DBDAO';
import { SoundManager } from '../../utils/sound/SoundManager';
import { changeShownState } from './changeShownState';
import { storeCardStates } from './storeCardStates';

/** The cards of a list that a template draws, and what the buttons of their rows do. `CardRows` is for the rows in a text. */
export class CardList {
  /** In the order of the rows. */
  cards: Card[] = [];
  /** Readings and changes run one after the other, so that no reading shows what a change has replaced meanwhile. */
  readonly inTurn = oneAtATime();

  constructor(
    private readonly redraw: () => void,
    private readonly mode?: CardMode,
  ) {}

  /** The cards that a change of the whole list is about. */
  get selectable(): Card[] {
    return this.cards.filter((card) => card.canBeAddedToLearningStack() && !card.isBonusLocked());
  }

  /** For the element around the rows. */
  readonly onTap = ({ target }: Event): void => {
    const button = (target as Element).closest('button');
    const card = this.cards[Number(button?.closest<HTMLElement>('.cardlist-element')?.dataset.index)];
    if (!button || !card) return;
    if (button.matches('.cardlist-btn-playsound')) SoundManager.play(card);
    if (button.matches('.cardlist-element-state')) void this.changeState(card, button.dataset.state as CardState);
  };

  changeState(card: Card, shown: CardState): Promise<void> {
    return this.#store([card], () => changeShownState(card, shown, this.mode));
  }

  /** For all cards or for none. Cards under review keep their state, except in the list of cards to review. */
  changeAll(state: CardState, onStored: () => void): Promise<void> {
    const isSpared = (type: number) =>
      this.mode !== CONST.CARD_MODE_REMOVE_FROM_REVIEW && CONST.getClassStateFromType(type) === CONST.STATE_LEARNING;
    const cards = this.selectable.filter(({ attributes }) => !isSpared(attributes.type));
    const records = cards.map(({ attributes }) => attributes);
    return this.#store(cards, async () => {
      // The stored progress has the last word: it may be newer than the row.
      await DBDAO.saveCardStats(records, (stored) => {
        if (!isSpared(stored.type)) stored.type = CONST.getTypeFromClassState(state, this.mode);
      });
      onStored();
    });
  }

  #store(cards: Card[], store: () => Promise<void>): Promise<void> {
    return this.inTurn(() => storeCardStates(cards, store).then(this.redraw));
  }
}
