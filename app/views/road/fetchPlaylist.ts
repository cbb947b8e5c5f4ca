import type { Card } from '../../models/Card';
import { Cards } from '../../models/Cards';
import { CONST } from '../../utils/constants/Constants';
import { Playlist } from './Playlist';
import { CHOOSE_CARDS_MODE, roadSettings } from './roadSettings';
import type { SavedPlaylist } from './savedPlaylist';

const { LEARNT_CARDS, FAVOURITE_CARDS } = CHOOSE_CARDS_MODE;

/** A list as the settings ask for it: a fresh one, or what still qualifies of a saved one. */
export async function fetchPlaylist(saved?: SavedPlaylist): Promise<Playlist> {
  const [mode, count] = [roadSettings.chooseCardsMode.get(), roadSettings.cardCount.get()];
  if (!saved) return new Playlist(await fetchFresh(mode, count), mode);
  const ids = saved.cards.map(({ id }) => id);
  return Playlist.restore(await fetchAgain(mode, count, ids), mode, saved);
}

async function fetchFresh(mode: number, nbCards: number): Promise<Card[]> {
  const cards = new Cards();
  if (mode === LEARNT_CARDS) await cards.fetch('cardsLearnt', { nbCards });
  else if (mode === FAVOURITE_CARDS) await cards.fetch('favouriteCards', { nbCards });
  else await cards.fetch('cardsToLearn', { nbCardsToLearn: nbCards });
  return cards.models;
}

async function fetchAgain(mode: number, maxCount: number, includeIds: number[]): Promise<Card[]> {
  const cards = new Cards();
  if (mode === LEARNT_CARDS) await cards.fetch('cardsLearntWithInclusionFilter', { includeIds, maxCount });
  else if (mode === FAVOURITE_CARDS) await cards.fetch('cardsFavouriteWithInclusionFilter', { includeIds, maxCount });
  else return fetchNewAgain(maxCount, includeIds);
  return cards.models;
}

/** A fresh list begins with the learning stack, whose cards the query for new ones leaves out. */
async function fetchNewAgain(maxCount: number, includeIds: number[]): Promise<Card[]> {
  const cards = new Cards();
  await cards.fetch('fromCategory', { categoryParentId: CONST.CATEGORY_CARDS_TO_LEARN });
  const ofStack = cards.models.filter(({ id }) => includeIds.includes(id)).slice(0, maxCount);
  await cards.fetch('cardsToLearnWithInclusionFilter', { includeIds, maxCount: maxCount - ofStack.length });
  return [...ofStack, ...cards.models];
}
