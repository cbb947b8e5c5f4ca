import { CONST } from '../constants/Constants';

/**
 * The card record that every card query answers: what the course says of the card, and where the learner stands with it.
 * Times are seconds since the epoch, intervals days.
 */
export const cardClass = {
  id: null as number | null,
  typeCard: null as string | null,
  /** The text in the learned language, its translation, and an example of each. */
  original: '',
  translation: '',
  moreTxt: '',
  moreTxtTr: '',
  flags: null as string | null,
  usage: null as string | null,
  genre: null as string | null,
  image: null as string | null,
  /** Attribution of the image as JSON: {user, url} or {raw}. */
  licence: null as string | null,
  /** On a card that the learner changed: "keep" or "discard" the recorded sound. */
  sound: null as string | null,
  tags: null as string | null,
  category: CONST.USER_CARDS_ROOT_CAT_ID as string,
  level: '0' as number | string | null,
  /** The card's own id once the learner has changed it. */
  linked_card: '' as string | null,
  /** Transcriptions for languages written in another script. */
  trans_original: '',
  trans_txt_original: '',
  modified: 0,
  firstAnswered: 0,
  lastInterval: 0,
  interval: 0,
  lastDue: 0,
  due: 0,
  isDue: 0 as boolean | number,
  lastFactor: 2.5,
  factor: 2.5,
  reps: 0,
  successive: 0,
  reviewTime: 0,
  thinkingTime: 0,
  averageTime: 0,
  yesCount: 0,
  noCount: 0,
  type: CONST.TYPE_VIRGIN as number,
  favourite: 0 as boolean | number,
  lvlSpeak: null as number | null,
};

export type CardTexts = Pick<typeof cardClass, 'original' | 'translation' | 'moreTxt' | 'moreTxtTr'>;

export type CardRecord = typeof cardClass & {
  /** The texts as a learner has typed them. The record's own are their markup. */
  typed?: CardTexts;
  /** Link to the progress row: the card's own id once it has one. */
  card_stat_id?: number;
  /** Pages have these in place of the texts. */
  title?: string;
  content?: string;
  /** The level after the correction for the learner's objective. */
  corrected_level?: number;
  phon?: string | null;
  /** Added by the selection of new cards, not chosen by the learner. */
  autoSelected?: boolean;
};

/** A card that comes from the database. */
export type StoredCard = CardRecord & { id: number };

export type CategoryRecord = {
  id: string;
  type: string | null;
  priority: number | null;
  image: string | null;
  parentId: string | null;
  name: string;
  description: string;
  isUserCategory: boolean;
  child_count: number | null;
};
