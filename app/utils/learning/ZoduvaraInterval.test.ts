import { expect, it } from 'vitest';
import { ZoduvaraInterval } from './ZoduvaraInterval';

it.each([
  // times heard, new cards → seconds until the next time
  [1, true, 5],
  [3, true, 120],
  [3, false, 240],
  [5, false, 7200],
  [6, true, undefined],
])('plays a card heard %i times again, new cards: %s', (heardCount, newCardsMode, seconds) => {
  const date = new Date(1000);
  expect(ZoduvaraInterval.getNextRevision(date, heardCount, newCardsMode)?.getTime()).toBe(seconds && 1000 + seconds * 1000);
});
