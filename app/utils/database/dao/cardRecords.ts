import type { SqlValue } from '../../../platform/sql/SqlEngine';
import { Logger } from '../../base/Logger';
import { Util } from '../../base/Util';
import { CONST } from '../../constants/Constants';
import { Localization } from '../../localization/Localization';
import { CardType } from '../CardType';
import { type CardRecord, type CardTexts, type CategoryRecord, cardClass, type StoredCard } from '../cardClass';
import { convertTexts } from '../convertTexts';
import { DBSQL } from '../DBSQL';
import { learnersHtml } from '../learnersHtml';

/** Each column of `card_stat` but the key, and the field of the record that it fills. */
export const PROGRESS_FIELDS = {
  firstViewTime: 'firstAnswered',
  previousInterval: 'lastInterval',
  interval: 'interval',
  previousDue: 'lastDue',
  due: 'due',
  isDue: 'isDue',
  previousEFactor: 'lastFactor',
  eFactor: 'factor',
  reponseNb: 'reps',
  successiveRep: 'successive',
  thinkingDuration: 'thinkingTime',
  totalDuration: 'reviewTime',
  averageDuration: 'averageTime',
  nbOK: 'yesCount',
  nbKO: 'noCount',
  tState: 'type',
  favourite: 'favourite',
} as const satisfies Record<string, keyof CardRecord>;

type StoredText = string | null | undefined;

/** A row of `card` or `user_card`, with the progress columns when it was joined with them. */
type CardRow = Pick<CardRecord, 'typeCard' | 'flags' | 'usage' | 'genre' | 'image' | 'licence' | 'sound' | 'tags' | 'category'> &
  Pick<CardRecord, 'level' | 'linked_card' | 'corrected_level' | 'phon'> & {
    id: number;
    card_stat_id?: number | null;
    original?: StoredText;
    translation?: StoredText;
    txt_original?: StoredText;
    txt_translation?: StoredText;
    trans_original?: StoredText;
    trans_txt_original?: StoredText;
  } & { [Column in keyof typeof PROGRESS_FIELDS]?: number | null };

type Extras = Pick<CardRecord, 'autoSelected'>;

/** The records of a statement whose rows are cards; `extras` are set on each. */
export const selectCards = async (sql: string, params?: SqlValue[], extras?: Extras): Promise<StoredCard[]> =>
  (await DBSQL.select<CardRow>(sql, params)).map((row) => toCard(row, extras));

function toCard(row: CardRow, extras?: Extras): StoredCard {
  const { id, flags, usage, genre, image, sound, linked_card, tags, category, level } = row;
  const card: StoredCard = {
    ...cardClass,
    id,
    flags,
    usage,
    genre,
    image,
    sound,
    linked_card,
    tags,
    category,
    level,
    typeCard: row.typeCard || null,
    licence: row.licence || null,
    ...(CardType.isCardPage(row.typeCard) && !CardType.isWrittenByLearner(row) ? pageTexts(row) : cardTexts(row)),
    trans_original: decode(row, 'trans_original'),
    trans_txt_original: decode(row, 'trans_txt_original'),
    ...progress(row),
    ...extras,
  };
  if (row.card_stat_id) card.card_stat_id = row.card_stat_id;
  if (row.corrected_level !== undefined) card.corrected_level = row.corrected_level;
  if (row.phon !== undefined) card.phon = row.phon;
  return card;
}

function pageTexts(row: CardRow) {
  return Localization.isMonoLingual()
    ? { title: row.original ?? '', content: row.txt_original ?? '' }
    : { title: row.translation ?? '', content: row.txt_translation ?? '' };
}

/** What the course says is markup. So is what a learner wrote once it has been through here, whichever version has stored it. */
function cardTexts(row: CardRow): CardTexts & Pick<CardRecord, 'typed'> {
  const texts = {
    original: decode(row, 'original'),
    translation: decode(row, 'translation'),
    moreTxt: decode(row, 'txt_original'),
    moreTxtTr: CardType.isMonoLingualCard(row) ? '' : decode(row, 'txt_translation'),
  };
  return CardType.isWrittenByLearner(row) ? { ...toLearnersHtml(texts), typed: texts } : texts;
}

const toLearnersHtml = convertTexts(learnersHtml);

type TextColumn = 'original' | 'translation' | 'txt_original' | 'txt_translation' | 'trans_original' | 'trans_txt_original';

/** Texts may be stored percent-encoded, and may also hold a "%" of their own. */
function decode(row: CardRow, column: TextColumn): string {
  const stored = row[column];
  if (!stored || stored === 'undefined') return '';
  try {
    return decodeURI(stored.replace(/%(?![\dA-F])/g, '%25'));
  } catch {
    Logger.error(`Card ${row.id}: ${column} does not decode`);
    return stored;
  }
}

function progress(row: CardRow): Partial<Omit<CardRecord, 'id'>> {
  const favourite = row.favourite ? 1 : 0;
  if (!row.eFactor) return { favourite };
  const fields = Object.entries(PROGRESS_FIELDS).map(([column, field]) => [field, row[column as keyof typeof PROGRESS_FIELDS]]);
  return { ...Object.fromEntries(fields), favourite };
}

/** A row of the category view or of `category`. */
type CategoryRow = Pick<CategoryRecord, 'id' | 'type' | 'priority' | 'image' | 'name' | 'child_count'> & {
  father_cat_id: string | null;
  description: string | null;
  is_user_cat?: number;
};

/** Never listed, whatever the course says. */
const UNLISTED_CATEGORY_ID = '789937';

/** The records of a statement whose rows are categories. */
export const selectCategories = async (sql: string, params?: SqlValue[]): Promise<CategoryRecord[]> =>
  (await DBSQL.select<CategoryRow>(sql, params)).filter(isListed).map(toCategory);

export const isListed = ({ id }: { id: string }): boolean =>
  id !== UNLISTED_CATEGORY_ID && (id !== CONST.PACKS.PACK_TOPLEVEL_CATEGORY_ID || Localization.LOCALIZED.HAS_PACKS);

const toCategory = ({ father_cat_id, description, is_user_cat, ...row }: CategoryRow): CategoryRecord => ({
  ...row,
  // What the learner typed is stored as markup without tags. A sync may bring others.
  name: is_user_cat ? (row.name ?? '').replaceAll('<', '&lt;') : row.name,
  parentId: father_cat_id,
  description: (description ?? '').replace('<p>', '').replace('</p>', ''),
  isUserCategory: is_user_cat === 1,
});

/** Texts of cards in one line, without their markup. */
export const getCommaSeparatedString = (texts: string[]): string => Util.removeHtml(texts.join(', '));
