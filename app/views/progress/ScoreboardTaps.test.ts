import { expect, it, vi } from 'vitest';
import { ScoreboardTaps } from './ScoreboardTaps';

it('helps from the third tap on, five seconds after the first, and never over a dialog', () => {
  const taps = new ScoreboardTaps();
  const tapAt = (second: number) => {
    vi.setSystemTime(second * 1000);
    return taps.needsHelp(second === 32);
  };
  expect([0, 1, 4.9, 5, 20, 30, 32, 33].filter(tapAt)).toEqual([5, 33]);
  vi.useRealTimers();
});
