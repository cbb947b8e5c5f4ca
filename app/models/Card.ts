import { CONST } from '../utils/constants/Constants';
import type { CardMode, CardState } from '../utils/constants/cards';
import { CardType } from '../utils/database/CardType';
import { type CardRecord, cardClass } from '../utils/database/cardClass';
import { DBDAO } from '../utils/database/DBDAO';
import { type Ease, SRS } from '../utils/learning/SRS';
import { CardFacts } from './CardFacts';
import { getNextState } from './cardStates';

/**
 * A card of the course or of the learner. One object goes through all steps of a session, and its record holds the thinking times
 * that are not stored yet.
 */
export class Card extends CardFacts {
  /** Null when there is no such card. */
  static async load(id: number | string): Promise<Card | null> {
    const record = await DBDAO.getCardFromId(Number(id));
    return record && new Card(record);
  }

  /** Stores a new card of the learner, in the learning stack. */
  static async create(content: Partial<CardRecord>): Promise<Card> {
    const [id] = await Card.createAll([content]);
    return (await Card.load(id!))!;
  }

  /** The same for many cards, for all of them or for none. Answers their ids. */
  static createAll(contents: Partial<CardRecord>[]): Promise<number[]> {
    return DBDAO.insertUserCards(contents.map((content) => ({ ...cardClass, ...content })));
  }

  /** Takes over what another screen or a sync has stored. What training steps add to the times is stored with the next answer, and stays. */
  async reload(): Promise<void> {
    const stored = await DBDAO.getCardFromId(this.id);
    const { thinkingTime, averageTime, reviewTime, autoSelected } = this.attributes;
    Object.assign(this.attributes, stored, { thinkingTime, averageTime, reviewTime, autoSelected });
    this.trigger('change');
  }

  /** Stores what the learner changes in the card's texts and other content. */
  async saveContent(content: Partial<CardRecord>): Promise<void> {
    await DBDAO.saveUserCard({ ...this.attributes, ...this.attributes.typed, ...content, id: this.id });
    await this.reload();
  }

  /** Makes a change of the learner's progress with the card, and stores it. The record has it afterwards. */
  async saveStats(change: (record: CardRecord) => void): Promise<void> {
    await DBDAO.saveCardStat(this.attributes, change);
    this.trigger('change');
  }

  /** Schedules the card by a graded answer that took so many seconds. */
  answer(ease: Ease, thinkingTime: number): Promise<void> {
    return this.saveStats((record) => {
      record.thinkingTime = thinkingTime;
      SRS.updateCardAfterAnswer(record, ease);
    });
  }

  setState(state: CardState, mode?: CardMode): Promise<void> {
    return this.saveStats((record) => {
      record.type = CONST.getTypeFromClassState(state, mode);
    });
  }

  /** Moves the card on from the state that the learner sees, and answers the new one. */
  async changeState(currentState: CardState, mode?: CardMode): Promise<CardState> {
    const leavesReview = mode === CONST.CARD_MODE_DETAILS || mode === CONST.CARD_MODE_REMOVE_FROM_REVIEW;
    return currentState === CONST.STATE_LEARNING && !leavesReview ? currentState : this.setHardState(currentState, mode);
  }

  /** The same, for a card under review too. */
  async setHardState(currentState: CardState, mode?: CardMode): Promise<CardState> {
    if (this.#isPage()) return currentState;
    const next = getNextState(currentState, mode);
    await this.setState(next, mode);
    return next;
  }

  /** For lists that give all their cards one state. Cards under review keep theirs, except in the list of cards to review. */
  async setSoftState(state: CardState, mode?: CardMode): Promise<void> {
    if (this.#isPage() || (this.state === CONST.STATE_LEARNING && mode !== CONST.CARD_MODE_REMOVE_FROM_REVIEW)) return;
    await this.setState(state, mode);
  }

  async updateFavouriteState(isFavourite: boolean): Promise<void> {
    if (this.#isPage()) return;
    await this.saveStats((record) => {
      record.favourite = isFavourite ? 1 : 0;
    });
  }

  #isPage(): boolean {
    return CardType.isCardPage(this.attributes.typeCard);
  }
}
