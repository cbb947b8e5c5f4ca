import { expect, it } from 'vitest';
import { openTestCourse } from '../testCourse';
import { getUnlocked_Promise, unlockAllBonuses } from './bonuses';
import { getCategoryFromId } from './categories';
import { getLockedDialogs_Promise } from './dialogs';
import { getCardFromId } from './lookups';
import { saveCardStat } from './progress';
import { addProgress } from './testProgress';

const idsOf = (found: { id: number | string }[] = []) => found.map(({ id }) => id);

async function opened(ids: number[]) {
  const cards = await Promise.all(ids.map(getCardFromId));
  return idsOf(cards.filter((card) => card!.card_stat_id) as { id: number }[]);
}

it('opens in a category one bonus at a time, lowest level first', async () => {
  const mem = { tags: 'page,mem', category: '100', typeCard: 'PAGE' };
  const cards = [
    { ...mem, level: 101 },
    { ...mem, level: 100 },
    { ...mem, level: 90 },
    { ...mem, level: 90 },
    { ...mem, tags: 'memory' },
  ];
  await openTestCourse({ cards, categories: [{}] });
  const unlocked = await getUnlocked_Promise(100, 'mem');
  expect([idsOf(unlocked?.cats), idsOf(unlocked?.cards)]).toEqual([['100'], [3, 4, 2]]);
  expect(await opened([1, 2, 3, 4, 5])).toEqual([3]);
  // Seen, and not in the learning stack.
  expect(await getCardFromId(3)).toMatchObject({ type: -1000, firstAnswered: expect.closeTo(Date.now() / 1000, -1) });
  await getUnlocked_Promise(100, 'mem');
  await getUnlocked_Promise(100, 'mem');
  expect(await opened([1, 2, 3, 4, 5])).toEqual([2, 3, 4]);
  expect(await getUnlocked_Promise(100, 'mem')).toBeNull();
});

it('opens the lines of a dialog together that need the same number of cards', async () => {
  const line = { tags: 'mature', category: 'dialog_1' };
  const cards = [
    { ...line, level: 100 },
    { ...line, level: 90 },
    { ...line, level: 90 },
    { ...line, level: 95, category: '7' },
  ];
  await openTestCourse({ cards, categories: [{ id: '7' }, { id: 'dialog_1', type: 'D' }] });
  expect(idsOf(await getLockedDialogs_Promise())).toEqual(['dialog_1']);
  expect(idsOf((await getUnlocked_Promise(100, 'mature'))?.cats)).toEqual(['dialog_1', '7']);
  expect(await opened([1, 2, 3, 4])).toEqual([2, 3]);
  expect(idsOf(await getLockedDialogs_Promise())).toEqual(['dialog_1']);
});

it('opens all bonuses at once, and leaves progress alone', async () => {
  const tags = ['mem', 'a,mature', 'memory', null, 'mem'];
  await openTestCourse({ cards: tags.map((tag) => ({ tags: tag })), categories: [{ type: 'C_HIDDEN' }] });
  await addProgress([5], { reponseNb: 3 });
  const seen = await getCardFromId(5);
  await unlockAllBonuses();
  expect(await opened([1, 2, 3, 4, 5])).toEqual([1, 2, 5]);
  expect(await getCardFromId(5)).toEqual(seen);
  expect((await getCategoryFromId('100'))?.type).toBe('C');
  // Its first progress gives the card a real link.
  const bonus = (await getCardFromId(1))!;
  await saveCardStat(bonus, () => {});
  expect((await getCardFromId(1))?.card_stat_id).toBe(1);
});
