import { expect, it, vi } from 'vitest';
import { Util } from './Util';

// A zone with daylight-saving time, east of Greenwich.
vi.stubEnv('TZ', 'Europe/Paris');

it.each([
  // later, earlier → calendar days
  ['2022-01-01T00:01', '2021-12-31T23:59', 1],
  ['2021-12-31T23:59', '2022-01-01T00:01', -1],
  ['2021-05-05T23:59', '2021-05-05T00:01', 0],
  ['2021-03-29T00:00', '2021-03-28T00:00', 1], // 23 hours
  ['2021-10-31T23:59', '2021-10-31T00:00', 0], // 25 hours
  ['2021-03-01T12:00', '2020-03-01T12:00', 365],
])('%s is as many days after %s: %i', (later, earlier, days) => {
  expect(Util.getDaysBetweenDates(new Date(later), new Date(earlier))).toBe(days);
});

it.each([
  // hour, minute → in 24 hours, in 12
  [0, 5, '00:05', '12:05a.m.'],
  [7, 5, '07:05', '7:05a.m.'],
  [12, 0, '12:00', '12:00p.m.'],
  [23, 59, '23:59', '11:59p.m.'],
])('%i:%i shows as %s or %s', (hour, minute, long, short) => {
  const time = new Date(2021, 4, 5, hour, minute).getTime();
  expect([Util.getShortTimeStr(time, true), Util.getShortTimeStr(time, false)]).toEqual([long, short]);
});

it('no time shows as nothing', () => expect(Util.getShortTimeStr(0)).toBe(''));

it.each([
  ['en-US', false],
  ['en-GB', true],
  ['fr', true],
])('%s: a day of 24 hours is %s', (locale, expected) => expect(Util.is24HourFormat(locale)).toBe(expected));

it.each([
  // 31 December 2020, 23:30 in Greenwich
  ['1609457400', '2021-01-01'],
  [undefined, ''],
  ['soon', ''],
])('build %s is of the local day "%s"', (BUILD_NUMBER, day) => expect(Util.getBuildNumber({ BUILD_NUMBER })).toBe(day));

it.each([
  ['20210105', new Date('2021-01-05T00:00+01:00')],
  ['20210231', new Date('2021-03-03T00:00+01:00')],
  ['2021-01-01', null],
  ['2021010', null],
])('reads %s as %s', (text, date) => expect(Util.parseDate(text)).toEqual(date));

it('counts real hours and calendar months, in either order', () => {
  const eve = new Date('2021-03-27T12:00');
  const next = Util.addHoursToDate(new Date(eve), 24);
  expect([next.getHours(), Util.getHoursBetween(eve, next)]).toEqual([13, 24]);
  expect(Util.getMonthsBetween(new Date('2020-12-31T12:00'), new Date('2021-01-01T12:00'))).toBe(1);
});

it.each([
  [-5, 'a minute ago'],
  [59, 'a minute ago'],
  [60, 'couple of minutes ago'],
  [2699, '44 minutes ago'],
  [2700, 'an hour ago'],
  [86_399, '23 hours ago'],
  [86_400, '1 day ago'],
  [172_800, '2 days ago'],
])('%i seconds are "%s"', (seconds, phrase) => expect(Util.relativeTime(0, seconds * 1000)).toBe(phrase));
