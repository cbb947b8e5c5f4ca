import { expect, it } from 'vitest';
import { addProgress } from '../utils/database/dao/testProgress';
import { openTestCourse } from '../utils/database/testCourse';
import { Cards } from './Cards';

const idsOf = ({ models }: Cards) => models.map(({ id }) => id);

it.each([
  // cards, cut → events, each with the length of the list at that moment
  [50, {}, ['reset 50', 'sync 50']],
  [51, {}, ['too-many-cards 51', 'reset 0', 'sync 51']],
  [51, { min: 50, max: 100 }, ['reset 1', 'sync 1']],
  [0, {}, ['reset 0', 'sync 0']],
])('announces a list of %i cards, cut by %j', async (count, cut, events) => {
  await openTestCourse({ cards: Array(count).fill({}) });
  const cards = new Cards();
  const seen: string[] = [];
  cards.on('too-many-cards', (found) => seen.push(`too-many-cards ${found}`));
  cards.on('reset', () => seen.push(`reset ${cards.models.length}`));
  cards.on('sync', () => seen.push(`sync ${cards.models.length}`));
  await cards.fetch('fromCategory', { categoryParentId: '100', ...cut });
  expect(seen).toEqual(events);
});

it.each([
  [{ categoryParentId: '100' }, [1, 2, 3, 4, 5]],
  [{ categoryParentId: '100', type: 'C_TAG_food' }, [1, 2, 3, 4, 5, 6]],
  [{ categoryParentId: 'dialog_1', categoryType: 'dialog' }, [8, 7]],
  [{ categoryParentId: 'dialog_1', categoryType: 'dialog', max: 1 }, [8]],
  [{ categoryParentId: 'level_3' }, [6]],
  [{ categoryParentId: 'noLearn_110' }, [1]],
  [{ categoryParentId: 'learned_120' }, [2]],
  [{ categoryParentId: 'toLearn_130' }, [3]],
  [{ categoryParentId: 'learning_1646624' }, [5, 4]],
  [{ categoryParentId: 'toReview_1646625' }, [4]],
  [{ categoryParentId: 'favourite_1661821' }, [5]],
  [{ categoryParentId: null }, []],
])('lists the cards of the category %j', async (params, ids) => {
  const lines = ['2', '1'].map((row) => ({ category: 'dialog_1', row }));
  await openTestCourse({ cards: [...Array(5).fill({}), { category: '7', level: 3, tags: 'food' }, ...lines] });
  for (const [i, tState] of [-50, -100, -11, 0].entries()) await addProgress([i + 1], { tState });
  await addProgress([5], { due: 99_999_999_999, favourite: 1 });
  const cards = new Cards();
  await cards.fetch('fromCategory', params);
  expect(idsOf(cards)).toEqual(ids);
});

it('offers of a page what is neither under review nor ignored, with its progress', async () => {
  await openTestCourse({ cards: Array(5).fill({}) });
  for (const [i, tState] of [0, 1, 2, -50].entries()) await addProgress([i + 1], { tState, eFactor: 1.7 });
  const cards = new Cards();
  await cards.fetch('cardsToLearnFromPage', { listOfCardIds: [1, 2, 3, 4, 5], listOfCardTags: [] });
  expect(cards.models.map(({ id, attributes }) => [id, attributes.factor])).toEqual([
    [1, 1.7],
    [5, 2.5],
  ]);
});

it('has its texts again, and keeps its cards and their progress', async () => {
  await openTestCourse({ cards: [{ es: 'a<br>b' }, {}] });
  const cards = new Cards();
  await cards.fetch('cardsToLearn', { nbCardsToLearn: 2 });
  const [first, second] = cards.models;
  Object.assign(first!.attributes, { original: 'ab', reviewTime: 9 });
  await second!.answer(3, 4);
  cards.reset([second!, first!]);
  await cards.reload();
  expect(cards.models).toEqual([second, first]);
  expect(first!.attributes).toMatchObject({ original: 'a<br>b', reviewTime: 9, autoSelected: true });
  expect(second!.attributes).toMatchObject({ reps: 1, type: 1, reviewTime: 4 });
});
