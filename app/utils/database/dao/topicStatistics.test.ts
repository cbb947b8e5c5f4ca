import { expect, it } from 'vitest';
import { openTestCourse } from '../testCourse';
import { getUnlocked_Promise } from './bonuses';
import { addProgress } from './testProgress';
import { getNbCardsByCat_Rec, getStatisticsByCategory, getStatisticsByLevel } from './topicStatistics';

it('counts each topic with everything below it', async () => {
  const categories = [
    { id: 'food' },
    { id: 'fruit', father_cat_id: 'food' },
    { id: 'citrus', father_cat_id: 'fruit' },
    { id: '789937', father_cat_id: 'food' },
    { id: 'hidden', priority: -1 },
    { id: '1638728' },
    { id: '789722' },
    { id: '1673072' },
    { id: 'verbs', father_cat_id: '1673072' },
    { id: 'packs', father_cat_id: '1673072', type: 'PACKS' },
    { id: 'bonus' },
  ];
  const cards = [
    ...['food', 'fruit', 'citrus', 'citrus', 'verbs', 'hidden', '789937'].map((category) => ({ category })),
    ...['NOSOUND', 'PAGE'].map((typeCard) => ({ category: 'bonus', tags: 'mem', level: 5, typeCard })),
  ];
  await openTestCourse({ cards, categories, localized: { HAS_PACKS: true } });
  await addProgress([3], { tState: -11 });
  // A line of a dialog that nobody has heard yet, and a page.
  await getUnlocked_Promise(5, 'mem');
  await getUnlocked_Promise(5, 'mem');
  const entries = await getStatisticsByCategory();
  expect(await getNbCardsByCat_Rec(entries)).toMatchObject([
    { id: 'food', name: 'en food', father_id: 'byCategory', value1: 1, value2: 4 },
    { id: 'bonus', name: 'en bonus', father_id: 'byCategory', value1: 1, value2: 2 },
    { id: 'verbs', name: 'en verbs', father_id: 'byCategory', value1: 0, value2: 1 },
  ]);
});

it('lists the levels by their number', async () => {
  const categories = [10, 2].map((level) => ({ id: `level_${level}`, priority: level }));
  await openTestCourse({ cards: [10, 10, 2, 2, 2].map((level) => ({ level: `${level}` })), categories });
  await addProgress([3, 4], { tState: 1 });
  expect(await getStatisticsByLevel()).toMatchObject([
    { id: '2', name: 'en level_2', father_id: 'byLevel', value1: 2, value2: 3 },
    { id: '10', name: 'en level_10', father_id: 'byLevel', value1: 0, value2: 2 },
  ]);
});
