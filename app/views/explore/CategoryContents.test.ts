/*
 * Opens a small course for each case and checks what a place in it yields: rows or sub-lists, the
 * categories that are listed, their meters and the titles of the card rows.
 */
import { expect, it } from 'vitest';
import { openTestCourse } from '../../utils/database/testCourse';
import { CategoryContents } from './CategoryContents';
import { toRowCard } from './toRowCard';

/**
 * Without an argument this reads the root. The `!` holds because the places used here name
 * categories of the course.
 */
const load = async (place = {}) => (await CategoryContents.load(place))!;

// A list holds at most 50. With 51 cards the second sub-list still ends at 100, though opening it
// gives 1 row, and a span from 0 to 999 is cut to 50.
it.each([
  // cards, the address's positions → rows of cards, ends of the sub-lists
  [50, {}, 50, []],
  [51, {}, 0, [50, 100]],
  [100, {}, 0, [50, 100]],
  [51, { indexMin: '50', indexMax: '100' }, 1, []],
  [120, { indexMin: '0', indexMax: '999' }, 50, []],
])('%i cards at %j give %i rows and the sub-lists %j', async (count, positions, rows, ends) => {
  await openTestCourse({ cards: Array(count).fill({}), categories: [{}] });
  const { cards, subLists } = await load({ categoryParentId: '100', ...positions });
  expect([cards.length, subLists.map(({ indexMax }) => indexMax)]).toEqual([rows, ends]);
});

it('begins a sub-list of a level where the one before it ends', async () => {
  await openTestCourse({ cards: Array(102).fill({}), categories: [{ id: 'level_1' }] });
  const { cards } = await load({ categoryParentId: 'level_1', indexMin: '50', indexMax: '100' });
  // The ids count from 1, so position 50 is card 51, and no card is repeated or skipped between
  // two sub-lists.
  expect([cards[0]!.id, cards.at(-1)!.id]).toEqual([51, 100]);
});

it('lists the categories that are not hidden, with a meter where there is something to learn', async () => {
  const types = ['C', 'C', 'PACK', 'pack_hidden_verbs', 'x_hidden', 'PROMO_PACK'];
  const cards = types.map((_, i) => ({ category: `${100 + i}`, typeCard: i === 1 ? 'PAGE' : '' }));
  await openTestCourse({ cards, categories: types.map((type) => ({ type })) });
  const root = await load();
  await root.fetchMeters();
  const meters = Object.fromEntries(root.childCategories.models.map(({ id, attributes }) => [id, attributes.percent]));
  // 101 holds nothing but a page and 102 is a pack, so their meters are null, while 0 is a meter
  // with nothing learned yet. 104 and 105 have no row at all.
  expect(meters).toEqual({ 100: 0, 101: null, 102: null, 103: 0 });
});

it('drops hidden pages, and shows the first plain words of a locked bonus', async () => {
  const cards = [
    { typeCard: 'PAGE', tags: 'hidden_page' },
    { tags: 'mem', es: '<span class="a b c">Más</span> <b>vale&nbsp;tarde que</b> nunca' },
    { tags: 'mature', typeCard: 'PAGE', en: 'Two words' },
  ];
  await openTestCourse({ cards, categories: [{}] });
  const rows = (await load({ categoryParentId: '100' })).cards.map(toRowCard);
  // The first title loses its tags, counts `&nbsp;` as a space and stops after three words. The
  // second has just two words and gets the dots all the same.
  expect(rows.map(({ title }) => title)).toEqual(['Más vale tarde...', 'Two words...']);
});
