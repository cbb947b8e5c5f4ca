import type { Context } from 'hono';
import { beforeEach, expect, it } from 'vitest';
import { syncLimits } from '../../app/utils/database/sync/syncLimits';
import type { AnsweredRow, SentRow, WireRequest } from '../../app/utils/database/sync/wire';
import { checkCredentials, type SignedIn } from '../accounts/checkCredentials';
import { testAccount } from '../accounts/testAccount';
import { serverStore } from '../store/serverStore';
import { useTestStore } from '../store/testStore';
import { type Answer, answerSync } from './answerSync';
import { toPieces } from './toPieces';

useTestStore();

let account: SignedIn;
beforeEach(async () => {
  const { email, secret } = await testAccount();
  account = await checkCredentials({} as Context, email, secret);
});

const device = { info: {}, course: 'es', cursor: null, previousCursor: null, marker: null, serverAhead: 0, earlier: [] };

const begin = (opening: string, rows: SentRow[] = [], more?: Partial<WireRequest>) =>
  serverStore.transaction((run) => answerSync(run, account, { ...device, opening, rows, ...more })) as Promise<Answer>;

async function readRows(answer: Answer, opening: string): Promise<AnsweredRow[]> {
  let text = '';
  for await (const piece of toPieces(answer, opening)) text += piece;
  return JSON.parse(text).rows;
}

const sync = async (...request: Parameters<typeof begin>) => readRows(await begin(...request), request[0]);

const change = (key: string, value: string, time: number): SentRow => ({
  table: 'variable',
  key,
  row: { value },
  mark: time,
  time,
  version: { changedAt: 0, answeredAt: 0, answers: 0 },
});

/** Two or three of them are as much as is read at once. */
const LONG = 400_000;
const KEYS = ['a', 'b', 'c', 'd', 'e', 'f', 'g', 'h'];
const storeLongRows = () =>
  sync(
    'first',
    KEYS.map((key) => change(key, 'x'.repeat(LONG), 1)),
  );

it('changes of many long rows all stay, and so they do when their request comes twice', async () => {
  await storeLongRows();
  const rows = KEYS.map((key, i) => change(key, `short ${key}`, 100 - i));
  const answered = await sync('second', rows);
  expect(answered).toMatchObject(rows.map(({ key, row }) => ({ key, row, isAsSent: true })));
  expect(await sync('second', rows)).toEqual(answered);
  expect(await sync('third')).toHaveLength(KEYS.length);
  expect((await sync('third')).map(({ row }) => row)).toEqual(expect.arrayContaining(rows.map(({ row }) => row)));
});

it('a device that brings older rows and asks for none hears later what stays in their place', async () => {
  await storeLongRows();
  const { cursor } = (await begin('second')).figures;
  const older = KEYS.map((key) => change(key, 'older', 0));
  const { figures } = await begin('second', older, { marker: -1, cursor });
  const newsSince = async (cursor: string) => (await begin('second', [], { cursor })).news.map(({ key }) => key);
  expect([await newsSince(cursor), await newsSince(figures.cursor)]).toEqual([KEYS, []]);
});

it('what a request adds to the account counts as a whole, and a full account keeps nothing of it', async () => {
  await storeLongRows();
  const sql = 'UPDATE accounts SET synced_bytes = ? WHERE uid = ?';
  await serverStore.transaction((run) => run(sql, [syncLimits.ACCOUNT_BYTES - 1000, account.uid]));
  const before = await begin('third');
  const resize = (first: number, last: number) => {
    const rows = KEYS.map((key, i) => change(key, 'y'.repeat(i < 4 ? first : last), 2));
    return begin('second', rows).then(
      () => 200,
      ({ status }) => status,
    );
  };
  expect(await resize(10, 2 * LONG + 1000)).toBe(413);
  const { figures, news } = await begin('third');
  expect([figures.cursor, news]).toEqual([before.figures.cursor, before.news]);
  expect(await resize(LONG + 1000, 10)).toBe(200);
});

it('what changes before an answer is read is not taken for what the device has sent', async () => {
  await sync('first', [change('theirs', 'first', 50)]);
  const answer = await begin('second', [change('theirs', 'older', 2), change('own', 'sent', 2)]);
  await sync('second', [change('theirs', 'later', 60), change('own', 'later', 60)]);
  const version = { changedAt: 2, answeredAt: 0, answers: 0 };
  expect(await readRows(answer, 'second')).toMatchObject([
    { key: 'theirs', row: { value: 'later' }, isAsSent: false },
    { key: 'own', row: { value: 'sent' }, version, isAsSent: true },
  ]);
});
