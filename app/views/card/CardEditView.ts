import { cardDetailsEditViewTemplate } from '../../../templates/card/cardDetailsEditViewTemplate';
import { notFoundTemplate } from '../../../templates/card/notFoundTemplate';
import { Card } from '../../models/Card';
import { Util } from '../../utils/base/Util';
import { ViewUtils } from '../../utils/base/ViewUtils';
import { ZORV } from '../../utils/base/ZORV';
import { CardType } from '../../utils/database/CardType';
import { cardClass } from '../../utils/database/cardClass';
import { Device } from '../../utils/device/Device';
import { Localization } from '../../utils/localization/Localization';
import { fillText, STR } from '../../utils/localization/STR';
import { DynSTR } from '../../utils/placeholders/DynSTR';
import { Tutorial } from '../../utils/social/Tutorial';
import { AppView } from '../shell/AppView';
import { View } from '../shell/View';
import { CardDraft } from './CardDraft';
import { CategoryChoice } from './CategoryChoice';
import { hasBothSides } from './cardTexts';
import { agreesTo, askForRequiredFields } from './questions';
import { replaceScreen } from './replaceScreen';
import { Saving } from './Saving';

/** Without an id the card is a new one: for this category, and perhaps for a word that the search has not found. */
type Options = { cardId: string | undefined; category?: string; word?: string };

/** The form that corrects a card or makes one. */
export class CardEditView extends View<Options> {
  static override readonly panel = 'card';

  override readonly showAfterRender = true;
  readonly saving = new Saving(() => this.#draw());
  /** Stays empty for a card of the course, which keeps its category. */
  readonly categories = new CategoryChoice(
    () => this.#draw(),
    (category) => this.change({ category }),
  );
  /** The side whose word the outside references are about. */
  lookedUp: 'original' | 'translation' = 'original';
  isMarked = false;
  #card: Card | null = null;
  /** None when the address names no card. */
  #draft?: CardDraft;

  async prepare(): Promise<void> {
    const { cardId } = this.options;
    this.renderHeader({ title: cardId ? STR.Edit : STR.AddNewCard });
    this.#draft = await (cardId ? this.#draftOf(cardId) : this.#newDraft());
    if (!Util.isSingleWord(this.#draft?.fields.original ?? '')) this.lookedUp = 'translation';
    this.#draw();
    if (Device.isAndroid && this.#draft) this.#makeRoomForKeyboard(this.el.querySelector('.card-detail')!);
  }

  override onAnimationEnd(): void {
    const target = this.el.querySelector('textarea');
    if (!target || !['ru', 'cn'].includes(Localization.getAppVersion()) || !STR.tooltipNoLatinKeyboard) return;
    const content = fillText(STR.tooltipNoLatinKeyboard, { originalLngName: DynSTR.get_originalLngName() ?? '' });
    Tutorial.prepareNonLatinKeyboardTooltip({ target, content, placement: 'bottom' });
    Tutorial.cleanAndDisplayTooltip('no_latin_tooltip');
  }

  override hasUnsavedText(): boolean {
    return !this.saving.isLocked && !!this.#draft?.isChanged;
  }

  change(fields: Partial<CardDraft['fields']>): void {
    Object.assign(this.#draft!.fields, fields);
    if ('original' in fields) this.lookedUp = 'original';
    if ('translation' in fields) this.lookedUp = 'translation';
    this.isMarked &&= !hasBothSides(this.#draft!.fields);
    this.#draw();
  }

  swap(draft: CardDraft): void {
    draft.swapOriginalAndTranslation();
    this.lookedUp = this.lookedUp === 'original' ? 'translation' : 'original';
    this.#draw();
  }

  async save(draft: CardDraft): Promise<void> {
    if (this.saving.isLocked) return;
    this.isMarked = !hasBothSides(draft.fields);
    this.#draw();
    if (this.isMarked) return askForRequiredFields(this.el);
    if (this.#card && !draft.isChanged) return replaceScreen(`card/${this.#card.id}`);
    if (await isConfirmed(draft)) await this.#write(draft);
  }

  async #write(draft: CardDraft): Promise<void> {
    const edited = this.#card;
    const store = async () => {
      if (edited) await edited.saveContent(draft.content());
      else this.#card = await Card.create(draft.content());
    };
    if (!(await this.saving.run(store))) return;
    const [from, to] = [draft.card.category, draft.fields.category];
    if (from !== to) for (const id of [to, from]) ZORV.trigger('parentCategoryInvalidate', id);
    AppView.reloadPage(CardEditView.panel);
    if (AppView.currentView === this) replaceScreen(edited ? `card/${edited.id}` : `card/${this.#card!.id}/createAnother/${from}`);
  }

  async #newDraft(): Promise<CardDraft> {
    await this.categories.load();
    return new CardDraft({ ...cardClass, original: this.options.word ?? '', category: this.categories.orRoot(this.options.category) });
  }

  async #draftOf(cardId: string): Promise<CardDraft | undefined> {
    const card = await Card.load(cardId);
    // An edit would make a flashcard of a page.
    if (!card || CardType.isCardPage(card.attributes.typeCard)) return undefined;
    if (card.isCreatedByUser()) await this.categories.load();
    this.#card = card;
    return new CardDraft({ ...card.attributes });
  }

  #makeRoomForKeyboard(form: Element): void {
    this.listenTo(ZORV, 'showKeyboard', (heightPx) => ViewUtils.enlargeScrollForKeyboard(form, heightPx));
    this.listenTo(ZORV, 'hideKeyboard', () => ViewUtils.shrinkScrollAfterKeyboardHidden(form));
  }

  #draw(): void {
    this.draw(this.#draft ? cardDetailsEditViewTemplate(this, this.#draft) : notFoundTemplate(STR.cardNotFound));
  }
}

async function isConfirmed({ hasOddImage, losesSound }: CardDraft): Promise<boolean> {
  const title = STR.cardIsModified;
  if (hasOddImage) return agreesTo({ title, message: STR.imageURLWrongType, btnNO: STR.Cancel });
  return !losesSound || agreesTo({ title, message: STR.modifiedCardAudioWarning });
}
