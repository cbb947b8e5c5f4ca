import type { WireRow } from '../../app/utils/database/sync/wire';
import type { Run } from '../store/Store';
import { storeRows } from '../sync/syncedRows';

export type Figure = [name: string, daysAgo: number, value: number | string];
export type TestPlayer = { uid: number; name?: string; course?: string; figures: Figure[] };

const version = { changedAt: 1, answeredAt: 0, answers: 0 };

/** For tests: the rows that an account's syncs have left. */
export function storePlayer(run: Run, { uid, name: chosen, course = 'es', figures }: TestPlayer): Promise<void> {
  const rows = figures.map(
    ([name, daysAgo, value], index): WireRow => ({
      table: 'stat',
      key: `key:${index}`,
      row: { name, date: Date.now() - daysAgo * 86_400_000, value: `${value}` },
    }),
  );
  if (chosen !== undefined) rows.push({ table: 'user_variable', key: 'leaderboard-name', row: { value: chosen } });
  const stored = rows.map((row) => ({ ...row, version, opening: null }));
  return storeRows(run, { uid, course }, 1, stored, new Map());
}
