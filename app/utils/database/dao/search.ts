import { CONST } from '../../constants/Constants';
import { Localization } from '../../localization/Localization';
import { CardType } from '../CardType';
import type { StoredCard } from '../cardClass';
import { type Replacement, replaceInColumn, replacementsFor } from '../typedText';
import { selectCards } from './cardRecords';
import { SQL_CARDS_WITH_PROGRESS } from './filters';

/** Each word doubles the spellings, and a statement takes 999 values at most. */
const MAX_WORDS_SPELLED = 6;

/**
 * The cards whose text or translation contains the text, lowest level first. "%" and "_" in it stand for any text and any letter.
 * What keyboards have no key for is found by what they type instead.
 * The limit holds for each of the two statements that a Russian course needs.
 */
export async function getCardsLike(text: string, limit: number): Promise<StoredCard[]> {
  const cards = await searchAnyCase(text, limit);
  if (Localization.LOCALIZED.LANGUAGE_ORIGINAL !== CONST.AVAILABLE_LANGUAGES.RUSSIAN) return cards;
  const spelled = await select({ columns: ['card.original'], texts: spellings(text), limit });
  const ids = new Set(spelled.map(({ id }) => id));
  return [...spelled, ...cards.filter(({ id }) => !ids.has(id))];
}

/** Texts may be stored percent-encoded. */
function searchAnyCase(text: string, limit: number): Promise<StoredCard[]> {
  const capitals = text.toUpperCase();
  const texts = [...new Set([capitals, encodeURI(capitals).replaceAll('%20', ' ')])];
  const replacements = replacementsFor(capitals);
  // Few rows have the letters that all forms share. Asking for those first saves most of the time.
  const letters = replacements.reduce((rest, [, typed]) => rest.replaceAll(typed, '%'), capitals).replace(/\W+/g, '%');
  const required = letters !== capitals && /\w/.test(letters) ? [letters] : [];
  return select({ columns: ['card.original', 'card.translation'], texts, limit, required, replacements });
}

type Search = { columns: string[]; texts: string[]; limit: number; required?: string[]; replacements?: Replacement[] };

/** The cards where a column contains all that is required and, after the replacements, one of the texts. */
async function select({ columns, texts, limit, required = [], replacements = [] }: Search): Promise<StoredCard[]> {
  const conditions = columns.map((column) => {
    const contains = texts.map(() => `${replaceInColumn(column, replacements)} LIKE ?`);
    return [...required.map(() => `${column} LIKE ?`), `(${contains.join(' OR ')})`].join(' AND ');
  });
  const patterns = columns.flatMap(() => [...required, ...texts].map((text) => `%${text}%`));
  const sql = `SELECT * FROM ${SQL_CARDS_WITH_PROGRESS} WHERE ${conditions.join(' OR ')} ORDER BY card.level LIMIT ?`;
  return (await selectCards(sql, [...patterns, limit])).filter(isFound);
}

const isFound = ({ card_stat_id, tags, typeCard }: StoredCard): boolean => {
  const isLockedBonus = !card_stat_id && (tags === 'mem' || tags === 'mature');
  return !isLockedBonus && !CardType.isCardPage(typeCard);
};

/**
 * SQLite knows capitals only in ASCII. For another script this gives the text with each word small and capitalised,
 * in every combination. Past the first words any letter may begin a word. Any sign may part two words or be their apostrophe.
 */
function spellings(text: string): string[] {
  const words = text.toLowerCase().replaceAll("'", '_').split(' ').filter(Boolean);
  const forms = words.map((word, i) => (i < MAX_WORDS_SPELLED ? [word, capitalise(word)] : [`_${word.slice(1)}`]));
  const texts = forms.reduce((begun, next) => begun.flatMap((start) => next.map((word) => `${start}_${word}`)), ['']);
  return texts.map((spelling) => spelling.slice(1));
}

const capitalise = (word: string): string => word.charAt(0).toUpperCase() + word.slice(1);
