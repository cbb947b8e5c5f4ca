import { Util } from '../utils/base/Util';
import type { StoredCard } from '../utils/database/cardClass';
import { DBDAO } from '../utils/database/DBDAO';
import { learnersHtml } from '../utils/database/learnersHtml';
import { asTyped } from '../utils/database/typedText';

const READ_AT_MOST = 300;
const FOUND_AT_MOST = 40;

/** The cards with the text on one of their sides, those that it describes best first. */
export async function searchCards(text: string): Promise<StoredCard[]> {
  const searched = asTyped(learnersHtml(text)).trim();
  if (!searched) return [];
  const { normalized_word, has_accents } = Util.normalizeAccentsForSearch(searched);
  const cards = await searchOnce(normalized_word, searched);
  // Some texts are stored percent-encoded, where an accented letter is not one character.
  return cards.length || !has_accents ? cards : searchOnce(encodeURI(searched), searched);
}

/** The database finds more than the text: any letter in place of an accented one, and markup. */
async function searchOnce(pattern: string, searched: string): Promise<StoredCard[]> {
  const capitals = searched.toUpperCase();
  const cards = (await DBDAO.getCardsLike(pattern, READ_AT_MOST)).map((card) => ({ card, rank: rank(card, capitals) }));
  return cards
    .filter((found) => found.rank >= 0)
    .sort((a, b) => b.rank - a.rank)
    .slice(0, FOUND_AT_MOST)
    .map(({ card }) => card);
}

function rank({ original, translation }: StoredCard, searched: string): number {
  const texts = [original, translation].map((text) => asTyped(text).toUpperCase());
  if (!texts.some((text) => text.includes(searched))) return -1;
  if (texts.includes(searched)) return 4;
  if (texts.some(Util.isSingleWord)) return 3;
  if (texts.some((text) => text.startsWith(searched))) return 2;
  return texts.some((text) => text.endsWith(searched)) ? 1 : 0;
}
