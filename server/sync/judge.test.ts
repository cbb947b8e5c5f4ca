import { expect, it } from 'vitest';
import type { SqlRow } from '../../app/platform/sql/SqlEngine';
import type { SentRow, Version } from '../../app/utils/database/sync/wire';
import { type Circumstances, judge } from './judge';
import type { StoredRow } from './syncedRows';

const at = (changedAt: number, answeredAt = 0, answers = 0): Version => ({ changedAt, answeredAt, answers });
const value = (value: string) => ({ value });
/** Answered at this second. */
const progress = (second: number, reponseNb: number, more?: SqlRow) => ({ firstViewTime: 1, interval: 0, due: second, reponseNb, ...more });

type Case = Partial<SentRow & Circumstances> & { stored: SqlRow | null; storedBy?: string };

/** Unless the case says otherwise: the stored row was changed at second 50 and answered at 40, the sent one changed from an older one at 60. */
function judged({ stored: row, storedBy = 'another', ...given }: Case) {
  const sent: SentRow = { table: 'variable', key: 'speed', row: null, mark: 8, time: 60_000, version: at(10_000, 10_000, 1), ...given };
  const version = sent.table === 'card_stat' ? at(50_000, 40_000, Number(row?.reponseNb ?? -1)) : at(50_000);
  const stored: StoredRow = { table: sent.table, key: sent.key, row, version, opening: storedBy };
  return judge(sent, stored, {
    cursor: 'c',
    opening: 'this',
    ownOpenings: ['this'],
    knownMark: 5,
    serverNow: 100_000,
    serverAhead: 0,
    ...given,
  });
}

const [a, b] = [value('7'), value('12')];
const table = 'card_stat';
const mature = { interval: 21, tState: 1 };

it.each<[string, 'sent' | 'stored', Case]>([
  ['the later change', 'sent', { row: a, stored: b }],
  ['a tie', 'stored', { row: a, stored: b, time: 50_000 }],
  ['later only by a clock that is ahead', 'stored', { row: a, stored: b, serverAhead: -20_000 }],
  ['the later change, by a clock that is behind', 'sent', { row: a, stored: b, time: 40_000, serverAhead: 20_000 }],
  ['a repeated request', 'stored', { row: a, stored: b, mark: 5 }],
  ['the earlier first run', 'stored', { key: 'FirstRunTime', row: b, stored: a, version: at(50_000) }],
  ['the longer streak', 'sent', { key: 'currentLearningStreak', row: b, stored: a, time: 0, version: null, cursor: null }],
  ['changed from the stored version, whatever the clock says', 'sent', { row: a, stored: b, time: 0, version: at(50_000) }],
  ['changed again after an answer was lost', 'sent', { row: a, stored: b, version: null, cursor: null, storedBy: 'this' }],
  ['the higher figure', 'stored', { table: 'stat', row: a, stored: b }],
  ['a deleted figure', 'sent', { table: 'stat', row: null, stored: b }],
  ['the default of a new device', 'stored', { row: a, stored: b, version: null, cursor: null }],
  ['a default where the variable was deleted', 'sent', { row: a, stored: null, version: null, cursor: null }],
  ['a card taken up twice', 'stored', { table, row: progress(60, 2, { firstViewTime: 2 }), stored: progress(40, 9) }],
  ['a mature card taken up twice', 'stored', { table, row: progress(60, 9, { firstViewTime: 2 }), stored: progress(40, 2, mature) }],
  ['the later answer', 'sent', { table, row: progress(45, 2), stored: progress(40, 9), time: 45_000 }],
  ['a later change without an answer', 'stored', { table, row: progress(10, 1), stored: progress(40, 2) }],
  ['one answer that took longer to arrive before', 'sent', { table, row: progress(39, 2, { tState: -1 }), stored: progress(39, 2) }],
  ['a card taken up after its deletion', 'sent', { table, row: progress(0, 0), stored: null, version: null }],
  ['a change against a time that no clock has reached', 'sent', { row: a, stored: b, time: 30_000, serverNow: 45_000 }],
  ['a row that is sent again, against such a time', 'stored', { row: a, stored: b, mark: null, version: at(44_000), serverNow: 45_000 }],
  [
    'an older answer, where only the time of the stored change is such a one',
    'stored',
    { table, row: progress(39, 3), stored: progress(40, 2), serverNow: 45_000 },
  ],
  ['an answer against an answer with such a time', 'sent', { table, row: progress(30, 3), stored: progress(40, 2), serverNow: 35_000 }],
])('%s: the %s row stays', (_, winner, given) => {
  expect(judged(given).row).toEqual(winner === 'sent' ? given.row : given.stored);
});

it('a favourite survives the answer of another device, in a version that both will take', () => {
  const { row, version } = judged({ table, row: progress(10, 1, { favourite: 1 }), stored: progress(40, 2) });
  expect([row, version]).toEqual([progress(40, 2, { favourite: 1 }), at(60_001, 40_000, 2)]);
});

it('a row that wins by its many answers keeps the time of its last one', () => {
  const { version } = judged({ table, row: progress(20, 9, { firstViewTime: 2 }), stored: progress(40, 1), time: 20_000 });
  expect(version).toEqual(at(50_001, 20_000, 9));
});

it('no change lies in the future, and a row that is sent again keeps its version', () => {
  expect(judged({ row: a, stored: b, time: 900_000 }).version).toEqual(at(100_000));
  expect(judged({ row: a, stored: b, mark: null, version: at(55_000) }).version).toEqual(at(55_000));
});
