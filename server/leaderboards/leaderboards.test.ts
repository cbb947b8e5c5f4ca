import { beforeAll, expect, it } from 'vitest';
import { app } from '../app';
import { serverStore } from '../store/serverStore';
import { useTestStore } from '../store/testStore';
import { type Figure, storePlayer, type TestPlayer } from './testPlayer';

useTestStore();

const known = (daysAgo: number, value: number | string): Figure => ['nbCardKnown', daysAgo, value];
const reviewed = (daysAgo: number, value: number): Figure => ['nbCardReviewed', daysAgo, value];
const LONG_NAME = '🐢'.repeat(61);
const CUT_NAME = '🐢'.repeat(60);

const players: Omit<TestPlayer, 'uid'>[] = [
  { name: 'Ana', figures: [known(20, 50), known(8, 90), known(1, 100), known(-2, 9000), known(0, 'many'), reviewed(9, 4), reviewed(1, 5)] },
  { name: LONG_NAME, figures: [known(3, 10), known(-0.5, 30), reviewed(0, 40), reviewed(1, 1e308), reviewed(2, 1e308)] },
  { name: 'Rests', figures: [known(30, 30)] },
  { name: 'Nearly nothing', figures: [known(0, '5e-324')] },
  { figures: [known(0, 500), reviewed(0, 500)] },
  { name: ' \t\u00a0', figures: [known(0, 500), reviewed(0, 500)] },
  ...Array.from({ length: 101 }, (_, cards) => ({ name: 'Learns French', course: 'fr', figures: [known(0, cards)] })),
];

beforeAll(() =>
  serverStore.transaction(async (run) => {
    for (const [uid, player] of players.entries()) await storePlayer(run, { uid, ...player });
  }),
);

const get = async (path: string) => app.request(`/api/scores/${path}`);

it.each([
  ['nb-cards-known-total', { Ana: 100, [CUT_NAME]: 30, Rests: 30, 'Nearly nothing': 0 }],
  ['nb-cards-reviewed-total', { [CUT_NAME]: 40, Ana: 9 }],
  ['daily-avg-last-week', { [CUT_NAME]: 4.3, Ana: 1.4, Rests: 0, 'Nearly nothing': 0 }],
])('ranks the named learners of the course by %s', async (metric, expected) => {
  expect(await (await get('leaderboard-metrics')).json()).toContain(metric);
  const rows = Object.entries(expected).map(([name, value]) => ({ name, [metric]: value }));
  expect(await (await get(`leaderboard/es/${metric}/10`)).json()).toEqual(rows);
});

it.each([
  [2, 2],
  [5000, 100],
])('asked for %i rows, answers %i', async (count, length) => {
  expect(await (await get(`leaderboard/fr/nb-cards-known-total/${count}`)).json()).toHaveLength(length);
});

it('answers as many as ask for one ranking at the same time', async () => {
  const answers = await Promise.all(Array.from({ length: 400 }, (_, count) => get(`leaderboard/es/nb-cards-known-total/${count}`)));
  expect(new Set(answers.map(({ status }) => status))).toEqual(new Set([200]));
});

it.each(['es/constructor/10', 'es/nb-cards-known-total/-1', 'e%00s/nb-cards-known-total/10'])('has no ranking %s', async (path) => {
  expect((await get(`leaderboard/${path}`)).status).toBe(404);
});
