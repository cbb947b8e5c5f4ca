import { Emitter } from '../platform/Emitter';
import { CONST } from '../utils/constants/Constants';
import type { CardState } from '../utils/constants/cards';
import { CardType } from '../utils/database/CardType';
import type { CategoryRecord, StoredCard } from '../utils/database/cardClass';
import { DBDAO } from '../utils/database/DBDAO';
import { CachedVariable } from '../utils/variables/CachedVariable';

const { ORIGINAL, TRANSLATION } = CONST.LANGUAGE_TYPE;

type CardEvents = {
  /** The record has changed: it says what is stored. */
  change: void;
};

/** A text of a card, and whether it is in the learned language. */
export type CardSide = { languageType: typeof ORIGINAL | typeof TRANSLATION; text: string };

/** What screens ask about a card. */
export class CardFacts extends Emitter<CardEvents> {
  constructor(readonly attributes: StoredCard) {
    super();
  }

  get id(): number {
    return this.attributes.id;
  }

  /** How lists and screens show where the learner stands with the card. */
  get state(): CardState {
    return CONST.getClassStateFromType(this.attributes.type);
  }

  getQuestion(): CardSide {
    return this.isReverse() ? this.#original() : this.#translation();
  }

  getAnswer(): CardSide {
    return this.isReverse() ? this.#translation() : this.#original();
  }

  /** Whether the learned language is the question. */
  isReverse(): boolean {
    return CardType.isMonoLingualCard(this.attributes) || isReverseLevel(Number(this.attributes.level));
  }

  isShowExampleOnFront(): boolean {
    return DBDAO.isSwitchVariableEnabled('EXAMPLE_ON_FRONT_ENABLED_VARIABLE');
  }

  getCardLevel(): StoredCard['level'] {
    return this.attributes.level;
  }

  /** Whether there is a picture whose maker is known. */
  isShowImage(): boolean {
    return !!this.attributes.image && !!this.attributes.licence;
  }

  /** The credit of the picture, as markup. */
  getLicenceLink(): string | null {
    return CardType.getLicenceLink(this.attributes.licence);
  }

  isBonus(): boolean {
    return CardType.isBonus(this.attributes);
  }

  /** A bonus that the learner has yet to earn. */
  isBonusLocked(): boolean {
    return this.isBonus() && !this.attributes.card_stat_id;
  }

  isBonusUnlocked(): boolean {
    return this.isBonus() && !this.isBonusLocked();
  }

  isCreatedByUser(): boolean {
    return CardType.isUserCreatedCard(this.attributes);
  }

  isModifiedByUser(): boolean {
    return !!this.attributes.linked_card;
  }

  /** An edit overwrites the text in the learned language, so any edit may have changed it. */
  isOriginalModifiedByUser(): boolean {
    return this.isModifiedByUser();
  }

  /** Whether the course's recording still fits the text. */
  preserveOriginalSoundWhenModifiedByUser(): boolean {
    return !this.isOriginalModifiedByUser() || this.attributes.sound === CONST.OPTIONS_PRESERVE_MODIFIED_CARDS_AUDIO.OPTION_KEEP;
  }

  /** Such cards may have no recording. */
  isGenerated(): boolean {
    return !!this.attributes.typeCard?.includes('GENERATED');
  }

  canBeAddedToLearningStack(): boolean {
    return CardType.canBeAddedToLearningStack(this.attributes);
  }

  fetchCategory(): Promise<CategoryRecord | null> {
    return DBDAO.getCategoryFromId(this.attributes.category);
  }

  #original(): CardSide {
    return { languageType: ORIGINAL, text: this.attributes.original };
  }

  #translation(): CardSide {
    return { languageType: TRANSLATION, text: this.attributes.translation };
  }
}

/** Learners can have advanced cards ask in the learned language. */
function isReverseLevel(level: number): boolean {
  if (CachedVariable.get(CONST.VARIABLE.REVERSE_LEARNING_ENABLED) !== true) return false;
  const first = Number(CachedVariable.get(CONST.CHANGE_DIRECTION_FROM_LEVEL_VARIABLE) ?? CONST.CHANGE_DIRECTION_FROM_LEVEL_MAX_LEVEL);
  return first > -1 && level >= first;
}
