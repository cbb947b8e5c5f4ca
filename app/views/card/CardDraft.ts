import { Util } from '../../utils/base/Util';
import { CONST } from '../../utils/constants/Constants';
import { CardType } from '../../utils/database/CardType';
import type { CardRecord, CardTexts } from '../../utils/database/cardClass';
import { Localization } from '../../utils/localization/Localization';
import { fromFields, INDICATION, toFields } from './cardTexts';

const { OPTION_KEEP, OPTION_DISCARD } = CONST.OPTIONS_PRESERVE_MODIFIED_CARDS_AUDIO;

type Fields = CardTexts & { image: string; level: number; category: string; keepSound: boolean };

/** What is encoded already stays as it is. */
const encodeOnce = (address: string): string => encodeURI(address).replace(/%25(?=[\da-f]{2})/gi, '%');

/** A card while the learner types it. A record without an id is a new card. */
export class CardDraft {
  readonly fields: Fields;
  /** The learner decides picture and level, and there is no recording to keep. */
  readonly isOwn: boolean;
  readonly isMonolingual: boolean;
  readonly #stored: CardTexts;
  readonly #baseline: Fields;

  constructor(readonly card: CardRecord) {
    this.isOwn = !card.id || CardType.isUserCreatedCard(card) || card.category === CONST.USER_CARDS_ROOT_CAT_ID;
    this.isMonolingual = card.id ? CardType.isMonoLingualCard(card) : Localization.isMonoLingual();
    this.#stored = card.typed ?? card;
    this.#baseline = {
      ...toFields({ ...this.#stored, original: this.#stored.original.replace(INDICATION, '$1') }),
      image: card.image ?? '',
      level: Number(card.level) || 0,
      category: card.category,
      keepSound: !this.isOwn && card.sound !== OPTION_DISCARD,
    };
    this.fields = { ...this.#baseline };
  }

  get isChanged(): boolean {
    return (Object.keys(this.fields) as (keyof Fields)[]).some((name) => this.fields[name] !== this.#baseline[name]);
  }

  get losesSound(): boolean {
    return !this.isOwn && !this.fields.keepSound;
  }

  /** The address that is to be stored does not look like that of a picture. */
  get hasOddImage(): boolean {
    return this.#hasImageAddress() && !/\.(png|jpe?g)$/.test(this.fields.image);
  }

  swapOriginalAndTranslation(): void {
    const { original, translation, moreTxt, moreTxtTr } = this.fields;
    Object.assign(this.fields, { original: translation, translation: original, moreTxt: moreTxtTr, moreTxtTr: moreTxt });
  }

  /** What saving puts on the card. A special type does not outlast an edit. */
  content(): Partial<CardRecord> {
    const { image, level, category, keepSound } = this.fields;
    const texts = fromFields(this.fields);
    return {
      ...texts,
      original: this.#withIndication(texts.original),
      typeCard: this.isMonolingual ? CardType.TYPE.MONOLINGUAL : '',
      category,
      sound: keepSound ? OPTION_KEEP : OPTION_DISCARD,
      ...(this.isOwn && { level }),
      ...(this.#hasImageAddress() && { image: encodeOnce(image) }),
    };
  }

  #hasImageAddress(): boolean {
    return this.isOwn && this.fields.image.startsWith('http');
  }

  #withIndication(original: string): string {
    const [span, note] = INDICATION.exec(this.#stored.original) ?? [];
    if (!span || !note) return original;
    // The note's letters may also occur earlier in the text.
    return this.fields.original === this.#baseline.original ? this.#stored.original : Util.replaceHtmlOrContent(original, note, span);
  }
}
