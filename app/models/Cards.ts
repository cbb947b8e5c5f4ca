import { Emitter } from '../platform/Emitter';
import { CONST } from '../utils/constants/Constants';
import type { StoredCard } from '../utils/database/cardClass';
import { DBDAO } from '../utils/database/DBDAO';
import { Card } from './Card';
import { cardQueries } from './cardQueries';

type CardsEvents = {
  /** The list holds other cards now. It comes with an empty list first when a fetch brings too many to show at once. */
  reset: void;
  /** A fetch is done, and the list holds all that it brought. */
  sync: void;
  /** How many there are. */
  'too-many-cards': number;
  categoryNameFetched: void;
  maxCardListReached: void;
};

type Queries = typeof cardQueries;

/** An ordered list of cards. */
export class Cards extends Emitter<CardsEvents> {
  models: Card[] = [];
  categoryName = '';

  /** `await cards.fetch('cardsToLearn', { nbCardsToLearn: 5 })` */
  async fetch<Mode extends keyof Queries>(mode: Mode, ...params: Parameters<Queries[Mode]>): Promise<void> {
    const query = cardQueries[mode] as (...params: Parameters<Queries[Mode]>) => Promise<StoredCard[]>;
    const models = (await query(...params)).map((record) => new Card(record));
    const isTooLong = models.length > CONST.MAX_CARD_LIST;
    if (isTooLong) this.trigger('too-many-cards', models.length);
    this.reset(isTooLong ? [] : models);
    this.models = models;
    this.trigger('sync');
  }

  reset(models: Card[]): void {
    this.models = models;
    this.trigger('reset');
  }

  /** Reads the cards again, for instance to have their texts as the course has them. The list and its objects stay. */
  async reload(): Promise<void> {
    await Promise.all(this.models.map((card) => card.reload()));
  }

  /** Empty when there is no such category. */
  async fetchCategoryName(categoryId: string): Promise<void> {
    this.categoryName = (await DBDAO.getCategoryFromId(categoryId))?.name ?? '';
    this.trigger('categoryNameFetched');
  }

  maxCardReached(): void {
    this.trigger('maxCardListReached');
  }

  /** How many cards are in the learning stack. */
  static numberOfCardsScheduledForLearning = async (): Promise<number> => (await DBDAO.getCardsToLearnAll()).length;
}
