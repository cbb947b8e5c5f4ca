import { cardDetailsViewTemplate } from '../../../templates/card/cardDetailsViewTemplate';
import { notFoundTemplate } from '../../../templates/card/notFoundTemplate';
import { Card } from '../../models/Card';
import { Logger } from '../../utils/base/Logger';
import { Util } from '../../utils/base/Util';
import { ZORV } from '../../utils/base/ZORV';
import { CONST } from '../../utils/constants/Constants';
import { STR } from '../../utils/localization/STR';
import { SoundDownloader } from '../../utils/sound/SoundDownloader';
import { storeCardStates } from '../commons/storeCardStates';
import { AppView } from '../shell/AppView';
import { FAQView } from '../shell/help/FAQView';
import { View } from '../shell/View';
import { agreesTo } from './questions';
import { replaceScreen } from './replaceScreen';

type Options = {
  cardId: string;
  /** The card has just been made: the learner is offered another one, in this category. */
  anotherIn?: string;
};

/** The details of one card. */
export class CardView extends View<Options> {
  static override readonly panel = 'card';

  override readonly showAfterRender = true;
  /** Null when the address names none. */
  #card: Card | null = null;

  async prepare(): Promise<void> {
    this.#card = await Card.load(this.options.cardId);
    if (this.#card) this.listenTo(this.#card, 'change', () => this.#draw());
    this.#draw();
    if (this.#card && this.options.anotherIn) this.once('shown', () => void this.#offerAnother());
  }

  override partialRefresh(): void {
    this.#card?.reload().catch((error) => Logger.error(`Card ${this.options.cardId} could not be read again: ${error}`));
  }

  /** Only what the course itself says and plays can be wrong with it. */
  canReport = (card: Card): boolean => !card.isModifiedByUser() && !card.isCreatedByUser() && SoundDownloader.soundsDownloaded;

  async changeState(card: Card): Promise<void> {
    const { state } = card;
    const isUnderReview = state === CONST.STATE_LEARNING;
    if (isUnderReview && !(await agreesTo({ title: STR.NoMoreLearn }))) return;
    await storeCardStates([card], () => card.changeState(state, CONST.CARD_MODE_DETAILS));
    if (isUnderReview && card.state !== state) ZORV.trigger('removeCardFromLearning', card.id);
  }

  async updateFavourite(card: Card): Promise<void> {
    await storeCardStates([card], () => card.updateFavouriteState(!card.attributes.favourite));
    ZORV.trigger('updateCardFavourite', { cardId: card.id, favouriteState: !!card.attributes.favourite });
  }

  async edit({ id, attributes: { category } }: Card): Promise<void> {
    const warning = { title: STR.possibleDialogModificationWarn, message: STR.possibleDialogModificationMessage };
    if (category?.includes(CONST.CATEGORY_DIALOG_PREFIX) && !(await agreesTo(warning))) return;
    replaceScreen(`card/${id}/edit/${category || CONST.USER_CARDS_ROOT_CAT_ID}`);
  }

  reportbug({ id, attributes: { original, translation } }: Card): Promise<void> {
    const texts = `${Util.removeHtml(original)} - ${Util.removeHtml(translation)}`;
    return FAQView.openContactForm(`${STR.cardPb}${id}\n(${texts})\n\n${STR.descPb}`, id);
  }

  async #offerAnother(): Promise<void> {
    const wantsOne = await agreesTo({ title: STR.cardCreated, message: STR.cardCreatedCreateMore });
    if (wantsOne && AppView.currentView === this) replaceScreen(`card/new/${this.options.anotherIn}`);
  }

  #draw(): void {
    const card = this.#card;
    this.renderHeader({ title: card ? Util.cleanCard(card.attributes.title ?? card.attributes.original) : STR.cardDetails });
    this.draw(card ? cardDetailsViewTemplate(this, card) : notFoundTemplate(STR.cardNotFound));
  }
}
