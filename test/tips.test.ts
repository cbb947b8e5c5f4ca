import { expect, test } from 'vitest';
import type { Options } from './app';
import { Learner } from './Learner';

const SIZES = ['phone', 'wide'] as const;
const practised = { known: 60, due: 55, variables: { TotalAppUsages: '3' } };

const open = (options: Options) => Learner.open({ ...options, tips: true });
const tips = ({ page }: Learner) => page.locator('.tip');
const close = (learner: Learner) => tips(learner).getByRole('button', { name: 'Close' }).click();

type Box = { x: number; y: number; width: number; height: number };

/** Between the bubble and something else, in pixels. Below 0 on all sides they overlap. */
const gapsBetween = (a: Box, b: Box) => ({
  top: b.y - a.y - a.height,
  bottom: a.y - b.y - b.height,
  left: b.x - a.x - a.width,
  right: a.x - b.x - b.width,
});

/** The bubble lies inside the window, and touches that side of one of its targets. */
async function seesTip({ page }: Learner, id: string, selector: string, side?: string): Promise<void> {
  const [tip, targets] = [page.locator(`.tip[data-tip="${id}"]`), page.locator(selector).filter({ visible: true })];
  await tip.waitFor();
  const touchedSides = async () => {
    const [a, { width, height }] = [(await tip.boundingBox())!, page.viewportSize()!];
    if (Math.min(a.x, a.y, width - a.x - a.width, height - a.y - a.height) < 0) return 'outside';
    const boxes = await Promise.all((await targets.all()).map((target) => target.boundingBox()));
    return boxes.flatMap((b) => {
      const gaps = Object.entries(gapsBetween(a, b!));
      return gaps.every(([, gap]) => gap < 2) ? gaps.filter(([, gap]) => gap > -2).map(([name]) => name) : [];
    });
  };
  await expect.poll(async () => `${await touchedSides()}`).toMatch(new RegExp(side ?? 'top|bottom|left|right'));
}

test.each(SIZES)('a tip shows once, not after a reload, and again after the reset button: %s', async (size) => {
  const learner = await open({ size });
  const [entry, side] = size === 'wide' ? ['#sideitem_learn', 'right'] : ['#index .btn-main', 'bottom'];
  const seesStart = () => seesTip(learner, '#index_first_use', entry, side);
  await seesStart();
  await learner.goTo('learn/stack');
  await seesTip(learner, 'learncards_list', '.learning-stack-lst > li', 'bottom');
  await learner.page.reload();
  await seesTip(learner, 'learncards_level', '.btn-changelevel', 'top');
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

test('on a narrow screen the first tip covers neither words nor figures, and Escape closes it', async () => {
  const learner = await open({ before: (page) => page.setViewportSize({ width: 320, height: 568 }) });
  await seesTip(learner, '#index_first_use', '#index .btn-main', 'left');
  for (const selector of ['.message-content p', '.weekly-stats']) {
    const box = await learner.page.locator(selector).last().boundingBox();
    expect(Math.max(...Object.values(gapsBetween((await tips(learner).boundingBox())!, box!)))).toBeGreaterThanOrEqual(0);
  }
  await learner.page.keyboard.press('Escape');
  expect(await tips(learner).count()).toBe(0);
});

test.each(SIZES)('the menus and the categories explain themselves: %s', async (size) => {
  const learner = await open({ size, dark: true, progress: practised });
  await learner.page.locator('.badge:visible').first().click();
  await seesTip(
    learner,
    'review_counter_tooltip',
    size === 'wide' ? '#sideitem_learn .navbar-label' : '.badge',
    size === 'wide' ? 'right' : 'top',
  );
  expect(await tips(learner).innerText()).toMatch(/^Practice\s+55/);
  await learner.goTo('dashboard');
  await seesTip(learner, 'dashboard_memorize', '#navbar_learn, #sideitem_learn');
  await learner.goTo('explore');
  await seesTip(learner, 'explore_category_list', '.list-row');
  await learner.page.locator('#explore').evaluate((panel) => panel.scrollBy(0, 40));
  await seesTip(learner, 'explore_category_list', '.list-row');
  await close(learner);
  await seesTip(learner, 'explore_category_search', '.btn-search', size === 'wide' ? 'right' : 'bottom');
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
  await seesTip(learner, 'learning_review_aftersolution', '.flashcard-actions');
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
  await seesTip(learner, 'first_usage_merged_app', '.btn-change-app-flag');
});

test.each(SIZES)('the first self-assessment points at the help: %s', async (size) => {
  const learner = await open({ size, progress: { known: 5 }, path: '#learn/stack' });
  await close(learner);
  await learner.tap('Learn these cards (5)');
  await learner.sees('Learning steps');
  await learner.goTo('learn/evaluation/none');
  await learner.tap('Flip the card');
  await seesTip(learner, 'learning_evaluation_aftersolution', '.btn-help', 'bottom|right');
});
