/*
 * Checks how progress is saved, merged and forgotten, by comparing the record in memory with a
 * fresh read from the database. A save reads the stored row inside a transaction, lets the change
 * work on a copy, writes that, and updates the caller's record only after the commit. Several
 * tests therefore hold two records of one card, or an outdated one, to see whose values last. The
 * clock is faked, so that times can be compared exactly.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { CONST } from '../../constants/Constants';
import type { CardRecord } from '../cardClass';
import { DBSQL } from '../DBSQL';
import { openTestCourse } from '../testCourse';
import { getCardFromId } from './lookups';
import { deleteCardStat, saveCardStat, saveCardStats } from './progress';
import { getCardsToLearn } from './selection';
import { addProgress } from './testProgress';

const now = 1_700_000_000.25;
// Only Date is faked. Real timers go on running, so awaited work that depends on them cannot hang.
beforeEach(() => vi.useFakeTimers({ now: now * 1000, toFake: ['Date'] }));
afterEach(() => vi.useRealTimers());

const read = async (id: number) => (await getCardFromId(id))!;

/**
 * Builds on the reps it is given, so the result shows which state it started from: applied to 7 it
 * gives 8, applied to an outdated 0 it gives 1.
 */
const answer = (card: CardRecord) => {
  card.reps += 1;
  card.due = now + card.reps * 1000;
  card.type = 1;
};
const setType = (type: number) => (card: CardRecord) => {
  card.type = type;
};
const markFavourite = (card: CardRecord) => {
  card.favourite = true;
};

it('stores progress, and links the card to it', async () => {
  await openTestCourse({ cards: [{}, {}] });
  const card = await read(1);
  await saveCardStat(card, answer);
  expect(card).toMatchObject({ card_stat_id: 1, reps: 1, due: now + 1000 });
  // A save leaves isDue as it was read. The fresh read gives 0 for a card that is due in 1000
  // seconds.
  expect(await read(1)).toEqual({ ...card, isDue: 0 });
  expect((await read(2)).card_stat_id).toBeUndefined();
});

it('makes each later save due a little later', async () => {
  await openTestCourse({ cards: [{}] });
  const card = await read(1);
  await saveCardStat(card, answer);
  await saveCardStat(card, markFavourite);
  // The first save finds no stored row and adds nothing; the second adds the small step. The
  // comparison is approximate because numbers of this size lie about 0.00000024 apart.
  expect(card.due - now - 1000).toBeCloseTo(0.000001, 6);
  expect(card.due).toBeGreaterThan(now + 1000);
  expect((await read(1)).due).toBe(card.due);
});

it('applies an answer to progress that the record did not know', async () => {
  await openTestCourse({ cards: [{}] });
  const card = await read(1);
  // Written after the read: the record in memory still has no answers, while the database has 7.
  await addProgress([1], { reponseNb: 7, eFactor: 1.9, favourite: 1, totalDuration: 60 });
  // The sync may not have linked the card yet.
  await DBSQL.run('UPDATE card SET card_stat_id = NULL');
  // The stored row is found by card_id, so the missing link does no harm, and the save sets it
  // again.
  await saveCardStat(card, answer);
  const expected = { card_stat_id: 1, reps: 8, factor: 1.9, favourite: 1, reviewTime: 60 };
  expect(card).toMatchObject(expected);
  expect(await read(1)).toMatchObject(expected);
});

it('keeps what two screens change at the same time', async () => {
  await openTestCourse({ cards: [{}] });
  const [session, details] = [await read(1), await read(1)];
  // The records are all read before the first save. Two answers and the favourite survive together
  // only because each save starts from the stored row; otherwise the outdated details would write
  // reps 0 back.
  await Promise.all([saveCardStat(session, answer), saveCardStat(details, markFavourite), saveCardStat(session, answer)]);
  expect(await read(1)).toMatchObject({ reps: 2, favourite: 1, type: 1 });
});

it('stores the times of training steps with the next save', async () => {
  await openTestCourse({ cards: [{}] });
  await addProgress([1], { tState: CONST.TYPE_TOLEARN });
  const card = await read(1);
  // Changes the record alone, as training steps do. Its reviewTime of 9 is above the stored one,
  // which makes the save take the three times from the record.
  Object.assign(card, { thinkingTime: 4, averageTime: 5, reviewTime: 9 });
  await saveCardStat(card, answer);
  expect(await read(1)).toMatchObject({ thinkingTime: 4, averageTime: 5, reviewTime: 9 });
});

it('dates a card anew with every save in the learning stack, and then no more', async () => {
  await openTestCourse({ cards: [{}] });
  const card = await read(1);
  const times = [];
  for (const type of [CONST.TYPE_TOLEARN, CONST.TYPE_TOLEARN, CONST.TYPE_NOLEARN]) {
    await saveCardStat(card, setType(type));
    times.push((await read(1)).firstAnswered - now);
    // A second passes after each save. The two saves as TOLEARN date the card at 0 and 1; the
    // third, at 2, keeps the 1.
    vi.setSystemTime(Date.now() + 1000);
  }
  expect(times).toEqual([0, 1, 1]);
});

it('offers the easiest first of the cards that came into the learning stack together', async () => {
  await openTestCourse({ cards: [{ level: '1' }, { level: '3' }, { level: '2' }] });
  // The change moves the clock on by a millisecond per card, yet all three get the same date,
  // since the time is taken once before the loop. That leaves the level to decide: 1, 2, 3 belong
  // to cards 1, 3, 2.
  await saveCardStats([await read(1), await read(2), await read(3)], (card) => {
    card.type = CONST.TYPE_TOLEARN;
    vi.setSystemTime(Date.now() + 1);
  });
  expect((await getCardsToLearn(0, 3)).map(({ id }) => id)).toEqual([1, 3, 2]);
});

it('changes several cards or none, in the database and in memory', async () => {
  await openTestCourse({ cards: [{}, {}] });
  const cards = [await read(1), await read(2)];
  // A deep copy, as the records themselves are what a save changes.
  const before = structuredClone(cards);
  const saving = saveCardStats(cards, (card) => {
    // Card 1 is written with a valid date before card 2 fails: SQLite stores NaN as NULL, which
    // the column refuses. The rollback has to take back card 1 too.
    card.due = card.id === 2 ? Number.NaN : 5;
  });
  await expect(saving).rejects.toThrow('NOT NULL');
  expect(cards).toEqual(before);
  expect([await read(1), await read(2)]).toEqual(before);
});

it('leaves the card as it was when the commit fails', async () => {
  await openTestCourse({ cards: [{}] });
  // A deferred key is checked last of all, as late as a full disk shows.
  await DBSQL.run('PRAGMA foreign_keys = ON');
  await DBSQL.run('CREATE TABLE trap (id PRIMARY KEY, other REFERENCES trap DEFERRABLE INITIALLY DEFERRED)');
  await DBSQL.run('CREATE TRIGGER spring AFTER INSERT ON card_stat BEGIN INSERT INTO trap VALUES (1, 2); END');
  const card = await read(1);
  // The trigger adds a row that refers to a missing one, so each statement succeeds and only the
  // commit fails. If the record were updated within the transaction, it would now show an answer
  // that was never stored.
  await expect(saveCardStat(card, answer)).rejects.toThrow('FOREIGN KEY');
  expect(card.reps).toBe(0);
  expect(card).toEqual(await read(1));
});

it('keeps the times of an answer when an older record of the card is saved', async () => {
  await openTestCourse({ cards: [{}] });
  await addProgress([1], { thinkingDuration: 2, averageDuration: 2, totalDuration: 2 });
  const [session, details] = [await read(1), await read(1)];
  const times = { thinkingTime: 8, averageTime: 5, reviewTime: 10 };
  await saveCardStat(session, (card) => void Object.assign(card, times));
  // The outdated record has a reviewTime of 2 against the stored 10, so the stored times win.
  await saveCardStat(details, markFavourite);
  expect(await read(1)).toMatchObject(times);
});

it('forgets progress, so that the card is new again', async () => {
  await openTestCourse({ cards: [{}] });
  const before = await read(1);
  const card = await read(1);
  await saveCardStat(card, answer);
  await deleteCardStat(1);
  expect(await read(1)).toEqual(before);
  // With no stored row to start from, the save goes by the record in memory, and the answer given
  // before the deletion is stored again.
  await saveCardStat(card, markFavourite);
  expect(await read(1)).toMatchObject({ card_stat_id: 1, reps: 1 });
});
