import { CardType } from '../utils/CardType';
import type { StoredCard } from '../utils/database/cardClass';
import { DAOProxy } from '../utils/database/DAOProxy';
import { DBDAO } from '../utils/database/DBDAO';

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

  get title(): string {
    return this.attributes.title ?? '';
  }

  /** Puts into the text what its placeholders stand for now. */
  async fill(): Promise<void> {
    const { id, typeCard } = this.attributes;
    this.contentHtml = await DAOProxy.replaceHTMLByValuePromise(this.contentHtml, id, false, typeCard);
  }

  getNextPage = async () => this.#onlyPageOfCategory(await DBDAO.getNextCard(this.attributes.id));
  getPreviousPage = async () => this.#onlyPageOfCategory(await DBDAO.getPreviousCard(this.attributes.id));

  /** Opened by the learner's progress. */
  isBonusPage = (): boolean => CardType.isBonus(this.attributes);

  #onlyPageOfCategory(neighbour: StoredCard | null): StoredCard | null {
    const isPage = neighbour?.typeCard === CardType.TYPE.PAGE && neighbour.category === this.attributes.category;
    return isPage ? neighbour : null;
  }
}
