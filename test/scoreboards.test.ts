import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { type Options, startServer } from './app';
import { Learner } from './Learner';
import type { Server } from './site';
import { openScoreboard, podium, STREAK_PAGE, takeName } from './steps';

const FAILED = "Sorry, the leaderboard isn't available right now.";
const SERVER_GONE = /ERR_CONNECTION_|No connection/;

/** Reviews a card, whose session ends with a sync. The page stays open, and goes on trying when the server is stopped. */
async function learns({ address }: Server, email: string, known: number, days: number): Promise<Learner> {
  const account = { email, password: 'sesame' };
  const learner = await Learner.open({ address, account, progress: { known, due: 1, days }, expectedErrors: SERVER_GONE });
  await learner.tap('Practice');
  await learner.study('Good');
  await learner.sees('End');
  return learner;
}

test('those who take a name stand on the podium, and without the server the pages say so', { timeout: 180_000 }, async () => {
  const server = await startServer();
  await takeName(await learns(server, 'bo@school.example', 35, 1), '<b>Bo</b>');
  await learns(server, 'cy@school.example', 50, 3);
  const ana = await learns(server, 'ana@school.example', 21, 2);
  await takeName(ana, 'Ana');
  const seesPodium = async (metric: string, ...places: string[]) => {
    await openScoreboard(ana, metric);
    await expect.poll(() => podium(ana)).toEqual(places);
  };
  await seesPodium('cards known', '<b>Bo</b> 35 1', 'Ana 21 2');
  await seesPodium('cards reviewed', 'Ana 21 1', '<b>Bo</b> 11 2');
  await seesPodium('Daily average (last week)', '<b>Bo</b> 5 1', 'Ana 3 2');

  await server.stop();
  await ana.goTo(STREAK_PAGE);
  await ana.tap('Leaderboard');
  await ana.page.getByText(FAILED).waitFor();
  await ana.arrivesAt('leaderboards-list');
  await ana.page.getByRole('button', { name: 'Back', exact: true }).click();
  await ana.arrivesAt('page');
});

test('a ranking that does not come ends its mask: after 15 seconds, or when it is left', async () => {
  const before = async (page: Page) => {
    await page.clock.install();
    await page.route('**/scores/leaderboard/**', () => {});
  };
  const learner = await Learner.open({ path: '#leaderBoards', before });
  const mask = learner.page.getByText('Loading data ...');
  await learner.tap('cards known');
  await mask.waitFor();
  await learner.page.goBack();
  await learner.tap('cards reviewed');
  await mask.waitFor();
  await learner.page.clock.fastForward(15_000);
  await learner.page.getByText(FAILED).waitFor();
  await learner.arrivesAt('leaderboard-detail');
  await learner.page.locator('#leaderboard-detail .btn-main').click();
  await mask.waitFor();
  await learner.page.clock.fastForward(15_000);
  await learner.page.getByText(FAILED).waitFor();
  await learner.page.getByRole('button', { name: 'Back', exact: true }).click();
  await learner.arrivesAt('leaderboards-list');
});

const gameCalls = ({ page }: Learner, method: string) =>
  page.evaluate(
    (method) => window.phone.calls.flatMap((call) => (call.method === method ? Object.values(call.options ?? {}).join(' ') : [])),
    method,
  );

const player = (phone: Options['phone']) =>
  Learner.open({ phone, progress: { known: 12, due: 2, days: 2, variables: { isGameServicesEnabled: 'true' } } });

test.each([
  ['android', 'first:'],
  ['ios', 'grp.test.kavatrilo.'],
] as const)('a review on %s sends its scores and achievements, and its end opens the boards', async (phone, game) => {
  const learner = await player(phone);
  const named = (...names: string[]) => names.map((name) => game + name);
  await learner.tap('Practice');
  await learner.study('Good', 'Good');
  await expect
    .poll(() => gameCalls(learner, 'submitScore'))
    .toEqual(expect.arrayContaining(named('cards.reviewed 2', 'cards.known 12', 'best.learning.streak 3', 'weekly.cards.reviewed 22')));
  await expect
    .poll(() => gameCalls(learner, 'unlockAchievement'))
    .toEqual(named('learn.5cards', 'learn.10cards', 'learn.streak.2days', 'learn.streak.3days'));
  await learner.tap('Leaderboard');
  await expect.poll(() => gameCalls(learner, 'showLeaderboard')).toHaveLength(1);
});

test('a refused log-in loses no answer', async () => {
  const learner = await player('android');
  await learner.page.evaluate(async () => {
    window.phone.learner.agrees = false;
    await window.phone.plugins.GameServices!.logOut!({});
  });
  await learner.tap('Practice');
  await learner.study('Good', 'Good');
  await learner.page.getByText(FAILED).waitFor();
  expect(await gameCalls(learner, 'submitScore')).toEqual([]);
  await learner.page.goto(learner.page.url().replace(/#.*/, ''));
  await learner.seesAtHome(12, 'Learn');
});

test("a page's button switches a phone's game services on", async () => {
  const learner = await Learner.open({ phone: 'ios', progress: { known: 5 }, path: `#${STREAK_PAGE}` });
  await learner.tap('Leaderboard');
  await expect.poll(() => gameCalls(learner, 'showLeaderboard')).toHaveLength(1);
  await learner.goTo('progress');
  await learner.page.locator('.leaderboard-settings').waitFor();
});
