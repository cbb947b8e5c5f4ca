import { expect, test } from 'vitest';
import type { Options } from './app';
import { Learner } from './Learner';

const SIZES = ['phone', 'wide'] as const;
const practised = { known: 60, due: 55, variables: { TotalAppUsages: '3' } };

const open = (options: Options) => Learner.open({ ...options, tips: true });
const tips = ({ page }: Learner) => page.locator('.tip');
const close = (learner: Learner) => tips(learner).getByRole('button', { name: 'Close' }).click();

/** The bubble lies inside the window, and touches that side of its target. */
async function seesTip({ page }: Learner, id: string, selector: string, side?: string): Promise<void> {
  const [tip, target] = [page.locator(`.tip[data-tip="${id}"]`), page.locator(selector).filter({ visible: true }).first()];
  await tip.waitFor();
  const touchedSide = async () => {
    const [a, b, { width, height }] = [(await tip.boundingBox())!, (await target.boundingBox())!, page.viewportSize()!];
    if (Math.min(a.x, a.y, width - a.x - a.width, height - a.y - a.height) < 0) return 'outside';
    const gaps = { top: b.y - a.y - a.height, bottom: a.y - b.y - b.height, left: b.x - a.x - a.width, right: a.x - b.x - b.width };
    return Object.entries(gaps).find(([, gap]) => Math.abs(gap) < 2 && Math.max(...Object.values(gaps)) < 2)?.[0] ?? 'apart';
  };
  await expect.poll(touchedSide).toMatch(new RegExp(side ?? 'top|bottom|left|right'));
}

test.each(SIZES)('a tip shows once, not after a reload, and again after the reset button: %s', async (size) => {
  const learner = await open({ size });
  const [entry, side] = size === 'wide' ? ['#sideitem_learn .navbar-label', 'right'] : ['#navbar_learn', 'top'];
  const seesStart = () => seesTip(learner, '#index_first_use', entry, side);
  await seesStart();
  await learner.goTo('learn/stack');
  await seesTip(learner, 'learncards_list', '.card_1', 'top|bottom');
  await learner.page.reload();
  await seesTip(learner, 'learncards_level', '.btn-changelevel');
  await learner.goTo('index');
  await learner.arrivesAt('index');
  await learner.seesAtHome(0, 'Learn');
  expect(await tips(learner).count()).toBe(0);

  await learner.goTo('page/140100');
  await learner.tap('Show the tips again');
  await learner.page.getByRole('button', { name: 'OK' }).click();
  await learner.goTo('index');
  await seesStart();
});

test('on a narrow screen the tight corner stays on its tab, and Escape closes the tip', async () => {
  const learner = await open({ before: (page) => page.setViewportSize({ width: 320, height: 568 }) });
  await seesTip(learner, '#index_first_use', '#navbar_learn', 'top');
  const [bubble, tab] = [(await tips(learner).boundingBox())!, (await learner.page.locator('#navbar_learn').boundingBox())!];
  expect(bubble.x).toBeGreaterThan(tab.x);
  expect(bubble.x).toBeLessThan(tab.x + tab.width);
  await learner.page.keyboard.press('Escape');
  expect(await tips(learner).count()).toBe(0);
});

test.each(SIZES)('the menus and the categories explain themselves: %s', async (size) => {
  const learner = await open({ size, dark: true, progress: practised });
  await learner.page.locator('.badge:visible').first().click();
  await seesTip(learner, 'review_counter_tooltip', '.badge', size === 'wide' ? 'right' : 'top');
  expect(await tips(learner).innerText()).toMatch(/^Practice\s+55/);
  await learner.goTo('dashboard');
  await seesTip(learner, 'dashboard_memorize', '#navbar_learn, #sideitem_learn');
  await learner.goTo('explore');
  await seesTip(learner, 'explore_category_list', '.list-row', 'bottom');
  await learner.page.locator('#explore').evaluate((panel) => panel.scrollBy(0, 40));
  await seesTip(learner, 'explore_category_list', '.list-row', 'bottom');
  await close(learner);
  await seesTip(learner, 'explore_category_search', '.btn-search', 'bottom');
  await learner.goTo('explore/2/toReview_1646625/0/20');
  await seesTip(learner, 'explore/toReview_1646625', '.btn-global-state');
  await learner.goTo('explore/1/favourite_1661821');
  await seesTip(learner, 'explore/favourite_1661821', '.list-empty-message .message-teacher', 'bottom');
});

test.each(SIZES)('the tip on the answers takes no key from the card, and leaves with it: %s', async (size) => {
  const learner = await open({ size, progress: { known: 5, due: 3 }, path: '#learn/review' });
  const first = await learner.question();
  expect(await tips(learner).count()).toBe(0);
  await learner.page.keyboard.press('Enter');
  await seesTip(learner, 'learning_review_aftersolution', '.flashcard-actions', 'top');
  await learner.page.keyboard.press('2');
  await expect.poll(() => learner.question()).not.toBe(first);
  expect(await tips(learner).count()).toBe(0);
});

test.each(SIZES)('an iPhone points at the flag from the third start on: %s', async (size) => {
  const learner = await open({ size, phone: 'ios', progress: { known: 5 } });
  for (let start = 1; start < 3; start++) {
    await learner.seesAtHome(5, 'Learn');
    await learner.page.reload();
  }
  await seesTip(learner, 'first_usage_merged_app', '.btn-change-app-flag', 'bottom');
});

test.each(SIZES)('the first self-assessment points at the help: %s', async (size) => {
  const learner = await open({ size, progress: { known: 5 }, path: '#learn/stack' });
  await close(learner);
  await learner.tap('Learn these cards (5)');
  await learner.sees('Learning steps');
  await learner.goTo('learn/evaluation/none');
  await learner.tap('Flip the card');
  await seesTip(learner, 'learning_evaluation_aftersolution', '.btn-help', 'bottom');
});
