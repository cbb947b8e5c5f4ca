import { expect, it, vi } from 'vitest';
import { app } from '../app';
import { serverStore } from '../store/serverStore';
import { useTestStore } from '../store/testStore';
import { MAX_ROWS_A_DAY } from './usage';

useTestStore();

const send = (value: string, platform = 'web') =>
  app.request(`/api/support/stat?${new URLSearchParams({ 's.name': 'search', 's.value': value, 's.plateform': platform })}`, {
    method: 'POST',
  });

it('counts by day and by all keys, each cut to 200 characters', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: Date.UTC(2030, 0, 1, 23) });
  const long = '🐈'.repeat(200);
  await Promise.all([send('gato'), send('gato'), send('gato', 'ios'), send(`${long}a`), send(`${long}b`), send(long)]);
  vi.setSystemTime(Date.UTC(2030, 0, 2));
  await send('gato');
  vi.useRealTimers();
  const rows = await serverStore.transaction((run) => run('SELECT day, value, platform, times FROM usage_counts ORDER BY day, times'));
  expect(rows.map(Object.values)).toEqual([
    ['2030-01-01', 'gato', 'ios', 1],
    ['2030-01-01', 'gato', 'web', 2],
    ['2030-01-01', long, 'web', 3],
    ['2030-01-02', 'gato', 'web', 1],
  ]);
});

it('a full day takes no new word and goes on counting the others, and the next day has room again', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: Date.UTC(2031, 0, 1) });
  await Promise.all(Array.from({ length: MAX_ROWS_A_DAY - 1 }, (_, number) => send(`${number}`)));
  for (const word of ['sol', 'mar', 'sol']) expect((await send(word)).status).toBe(200);
  vi.setSystemTime(Date.UTC(2031, 0, 2));
  await send('mar');
  vi.useRealTimers();
  const sql = "SELECT day, value, times FROM usage_counts WHERE value IN ('sol', 'mar') ORDER BY day";
  expect((await serverStore.transaction((run) => run(sql))).map(Object.values)).toEqual([
    ['2031-01-01', 'sol', 2],
    ['2031-01-02', 'mar', 1],
  ]);
});
