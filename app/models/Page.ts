import { Logger } from '../utils/base/Logger';
import { Util } from '../utils/base/Util';
import { CardType } from '../utils/database/CardType';
import type { StoredCard } from '../utils/database/cardClass';
import { DBDAO } from '../utils/database/DBDAO';
import { DAOProxy } from '../utils/placeholders/DAOProxy';

/** A text of the course to read: a lesson, a help page, a bonus. */
export class Page {
  /** As the course has it, until `fill` is done. */
  contentHtml: string;

  private constructor(readonly attributes: StoredCard) {
    this.contentHtml = attributes.content ?? '';
  }

  /** Null when there is no such page. */
  static async load(id: number | string): Promise<Page | null> {
    const record = await DBDAO.getCardFromId(Number(id));
    return record && CardType.isCardPage(record.typeCard) ? new Page(record) : null;
  }

  /** May hold bold, and no other markup. */
  get title(): string {
    return Util.cleanCard(this.attributes.title);
  }

  /** Puts into the text what its placeholders stand for now. */
  async fill(): Promise<void> {
    const { id, typeCard } = this.attributes;
    this.contentHtml = await DAOProxy.replaceHTMLByValuePromise(this.contentHtml, id, false, typeCard);
  }

  getNextPage = () => this.#onlyPageOfCategory(DBDAO.getNextCard(this.attributes.id));
  getPreviousPage = () => this.#onlyPageOfCategory(DBDAO.getPreviousCard(this.attributes.id));

  /** Opened by the learner's progress. */
  isBonusPage = (): boolean => CardType.isBonus(this.attributes);

  /** Never rejects: the text can be read without its neighbours. */
  async #onlyPageOfCategory(lookUp: Promise<StoredCard | null>): Promise<StoredCard | null> {
    const neighbour = await lookUp.catch((error) => {
      Logger.error(`The neighbour of page ${this.attributes.id} could not be read: ${error}`);
      return null;
    });
    const isPage = neighbour?.typeCard === CardType.TYPE.PAGE && neighbour.category === this.attributes.category;
    return isPage ? neighbour : null;
  }
}
