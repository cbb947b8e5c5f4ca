import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { Card } from '../../models/Card';
import { cardClass, type StoredCard } from '../../utils/database/cardClass';
import { Playlist } from './Playlist';
import { CHOOSE_CARDS_MODE } from './roadSettings';

const { NEW_CARDS, LEARNT_CARDS } = CHOOSE_CARDS_MODE;

/** One digit a card. */
const cards = (ids: string) => [...ids].map((id) => new Card({ ...cardClass, id: Number(id) } as StoredCard));

/** The ids in the order of playing, when the cards take so many seconds each. */
function hear(list: Playlist, seconds: number[]): string {
  let heard = '';
  for (const length of seconds) {
    if (list.isDone) break;
    heard += list.currentCard!.id;
    vi.advanceTimersByTime(length * 1000);
    list.advance();
  }
  return heard;
}
const each = (seconds: number, count: number) => Array<number>(count).fill(seconds);

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

it.each([
  ['one card plays once', '1', NEW_CARDS, each(6, 20), '1'],
  ['two cards play six times each', '12', NEW_CARDS, each(1, 20), '121212121212'],
  ['a new card is back after 5 seconds', '1234', NEW_CARDS, each(6, 5), '12123'],
  ['a learnt card is back after 10 seconds', '1234', LEARNT_CARDS, each(6, 5), '12312'],
  ['a card is not due at its very time', '1234', NEW_CARDS, each(5, 4), '1231'],
  ['cards due at once play in descending id', '25349', NEW_CARDS, [1, 1, 1, 30, 1, 1, 1], '2534532'],
  ['at the end the earliest pending card plays before its time', '312', NEW_CARDS, each(1, 5), '31231'],
])('%s', (_, ids, mode, seconds, expected) => {
  expect(hear(new Playlist(cards(ids), mode), seconds)).toBe(expected);
});

it('progress runs from 3 to 100', () => {
  const list = new Playlist(cards('12'), NEW_CARDS);
  const progress = [0, 6, 6].map((count) => {
    hear(list, each(1, count));
    return list.progress;
  });
  expect([progress, list.isDone, list.hasPrevious]).toEqual([[3, 50, 100], true, false]);
});

it('going back takes back the hearing, and the replay that it had earned', () => {
  const list = new Playlist(cards('123'), NEW_CARDS);
  expect(hear(list, [6, 6])).toBe('12');
  list.goBack();
  list.goBack();
  expect(list.progress).toBe(3);
  expect(hear(list, [1, 1, 1])).toBe('123');
});

it('during a replay, the saved place is where the card first stood', () => {
  const list = new Playlist(cards('123'), NEW_CARDS);
  hear(list, [6, 6]);
  expect([list.queuePointer, list.toSaved().currentIndex]).toEqual([2, 0]);
});

it.each([
  // saved cards, saved place, cards that arrive → order, current card
  ['312', 1, '123', '312', 1],
  ['312', 2, '239', '392', 2],
  ['3124', 0, '124', '412', 4],
  ['312', 2, '13', '31', 3],
  ['312', -1, '123', '312', 3],
])('%s at place %i, with %s arriving, is restored as %s at card %i', (savedIds, currentIndex, arrived, order, current) => {
  const saved = { ...new Playlist(cards(savedIds), NEW_CARDS).toSaved(), currentIndex };
  const list = Playlist.restore(cards(arrived), NEW_CARDS, saved);
  const ids = list.toSaved().cards.map(({ id }) => id);
  expect([ids.join(''), list.currentCard?.id]).toEqual([order, current]);
});
