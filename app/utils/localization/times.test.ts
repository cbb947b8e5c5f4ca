import { beforeEach, expect, it, vi } from 'vitest';
import { Localization } from './Localization';
import { replaceStrings } from './STR';

beforeEach(() => replaceStrings({ seconds: 'sec', minutes: 'min', hours: 'h', days: 'd' }));

it.each([
  [45, '45 sec', '45 sec'],
  [59.9, '59 sec', '59 sec'],
  [60, '1 min', '1 min, 0 sec'],
  [3599, '59 min', '59 min, 59 sec'],
  [3725, '1 h', '1 h, 2 min, 5 sec'],
  [86_400, '1 d', '1 d, 0 h, 0 sec'],
])('%d seconds', (seconds, inOneUnit, inAll) => {
  expect(Localization.secondsForHuman(seconds)).toBe(inOneUnit);
  expect(Localization.secondsForHuman2(seconds)).toBe(inAll);
});

it('says how long ago something was in the interface language', () => {
  vi.useFakeTimers({ now: 1e12 });
  const ago = (seconds: number) => Localization.timeFromNow(1e12 - seconds * 1000);
  Localization.translationLoaded = 'fr';
  expect([ago(0), ago(90), ago(3 * 86_400)]).toEqual(['maintenant', 'il y a 1 minute', 'il y a 3 jours']);
  Localization.translationLoaded = 'jp';
  expect(ago(7200)).toBe('2 時間前');
  vi.useRealTimers();
});
