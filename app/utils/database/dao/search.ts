import { CONST } from '../../constants/Constants';
import { Localization } from '../../localization/Localization';
import { CardType } from '../CardType';
import type { StoredCard } from '../cardClass';
import { selectCards } from './cardRecords';
import { SQL_CARDS_WITH_PROGRESS } from './filters';

/** Each word doubles the spellings, and a statement takes 999 values at most. */
const MAX_WORDS_SPELLED = 6;

/**
 * The cards whose text or translation contains the text, lowest level first. "%" and "_" in it stand for any text and any letter.
 * An ' finds ’ too. The limit holds for each of the two statements that a Russian course needs.
 */
export async function getCardsLike(text: string, limit: number): Promise<StoredCard[]> {
  const cards = await searchAnyCase(text, limit);
  if (Localization.LOCALIZED.LANGUAGE_ORIGINAL !== CONST.AVAILABLE_LANGUAGES.RUSSIAN) return cards;
  const spelled = await select(['card.original'], spellings(text), limit);
  const ids = new Set(spelled.map(({ id }) => id));
  return [...spelled, ...cards.filter(({ id }) => !ids.has(id))];
}

/** Texts may be stored percent-encoded. */
function searchAnyCase(text: string, limit: number): Promise<StoredCard[]> {
  const capitals = text.toUpperCase();
  const forms = [...new Set([capitals, encodeURI(capitals)])];
  // Few rows have the letters that both forms share. Asking for those first saves a third of the time.
  const shared = forms.length > 1 && /\w/.test(capitals) ? [capitals.replace(/\W+/g, '%')] : [];
  return select(['card.original', 'card.translation'], forms, limit, shared);
}

/** The cards where a column contains one of the texts, and all that is required. */
async function select(columns: string[], texts: string[], limit: number, required: string[] = []): Promise<StoredCard[]> {
  const hasApostrophe = texts.some((text) => text.includes("'"));
  const conditions = columns.map((column) => {
    const contains = () => `${hasApostrophe ? withPlainApostrophes(column) : column} LIKE ?`;
    return [...required.map(contains), `(${texts.map(contains).join(' OR ')})`].join(' AND ');
  });
  const patterns = columns.flatMap(() => [...required, ...texts].map((text) => `%${text}%`));
  const sql = `SELECT * FROM ${SQL_CARDS_WITH_PROGRESS} WHERE ${conditions.join(' OR ')} ORDER BY card.level LIMIT ?`;
  return (await selectCards(sql, [...patterns, limit])).filter(isFound);
}

const withPlainApostrophes = (column: string) => `replace(replace(${column}, '’', ''''), '${encodeURI('’')}', '''')`;

const isFound = ({ card_stat_id, tags, typeCard }: StoredCard): boolean => {
  const isLockedBonus = !card_stat_id && (tags === 'mem' || tags === 'mature');
  return !isLockedBonus && !CardType.isCardPage(typeCard);
};

/**
 * SQLite knows capitals only in ASCII. For another script this gives the text with each word small and capitalised,
 * in every combination. Past the first words any letter may begin a word.
 */
function spellings(text: string): string[] {
  const words = text.toLowerCase().split(' ').filter(Boolean);
  const forms = words.map((word, i) => (i < MAX_WORDS_SPELLED ? [word, capitalise(word)] : [`_${word.slice(1)}`]));
  const texts = forms.reduce((begun, next) => begun.flatMap((start) => next.map((word) => `${start} ${word}`)), ['']);
  return texts.map((spelling) => spelling.trim());
}

const capitalise = (word: string): string => word.charAt(0).toUpperCase() + word.slice(1);
