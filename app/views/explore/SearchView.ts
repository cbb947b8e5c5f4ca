import { searchViewTemplate } from '../../../templates/explore/searchViewTemplate';
import type { Card } from '../../models/Card';
import { Cards } from '../../models/Cards';
import { inAppBrowser } from '../../platform/inAppBrowser';
import { Logger } from '../../utils/base/Logger';
import { Util } from '../../utils/base/Util';
import { Device } from '../../utils/device/Device';
import { Statistics } from '../../utils/learning/Statistics';
import { STR } from '../../utils/localization/STR';
import { Analytics } from '../../utils/native/Analytics';
import { CardList } from '../commons/CardList';
import { View } from '../shell/View';
import type { LookUp } from './lookUps';

/** Without the remarks in brackets. */
const shortText = ({ attributes }: Card): string => Util.cleanCard(attributes.original, { removeBrackets: true, leaveLanguageCodes: true });

/** The field stands in the header. */
const field = () => document.querySelector<HTMLInputElement>('.search-field');

/** Finds cards while the learner types, and offers other places to look. */
export class SearchView extends View {
  static override readonly panel = 'search';

  readonly list = new CardList(() => this.#draw());
  /** What the rows are the answer to. */
  term = '';
  hasFailed = false;
  /** What is in the field. */
  #lastSearch = '';
  #lastCardSearched = '';

  prepare(): void {
    this.renderHeader({ onSearch: (text) => void this.search(text) });
    // The header may still have the field of the search before this one.
    field()!.value = '';
    this.#draw();
  }

  /** Phones open their keyboard only inside the tap that has led here. */
  focusField(): void {
    field()?.focus();
    // An address that was not reached by a link names the panel, and the browser then moves the focus there.
    requestAnimationFrame(() => document.activeElement === this.el && field()?.focus());
  }

  get rows() {
    return this.list.cards.map((card) => ({ ...card.attributes, original: shortText(card) }));
  }

  async search(text: string): Promise<void> {
    const term = text.trim();
    if (term === this.#lastSearch) return;
    this.#lastSearch = term;
    await this.answer();
  }

  /** Draws the answer to the text in the field. */
  answer(): Promise<void> {
    const term = this.#lastSearch;
    const isTyped = () => term === this.#lastSearch;
    return this.list.inTurn(async () => {
      if (!isTyped()) return;
      const cards = await find(term).catch((error) => Logger.error(`The search failed: ${error}`));
      if (!isTyped()) return;
      this.term = term;
      this.hasFailed = !cards;
      this.list.cards = cards ?? [];
      this.#draw();
      this.el.scrollTop = 0;
    });
  }

  /** A term counts once in the statistic, in however many services it is looked up. */
  async trackExternalSearch(tap: Event, { provider, address }: LookUp): Promise<void> {
    tap.preventDefault();
    Analytics.trackEvent('externalsearch', provider, this.term, 1);
    if (this.term !== this.#lastCardSearched) void Statistics.send('search', this.term);
    this.#lastCardSearched = this.term;
    field()?.blur();
    await inAppBrowser.open(address, STR.Done);
  }

  /** Android keeps its keyboard over the rows for as long as the field has the focus. */
  unFocusSearchInput(): void {
    if (Device.isAndroid) field()?.blur();
  }

  #draw(): void {
    this.draw(searchViewTemplate(this));
  }
}

/** The best cards, the shortest of them first. */
async function find(searchValue: string): Promise<Card[]> {
  const cards = new Cards();
  await cards.fetch('searchCards', { searchValue });
  const measured = cards.models.map((card) => ({ card, length: shortText(card).length }));
  return measured.sort((a, b) => a.length - b.length).map(({ card }) => card);
}
