/*
 * Visits the statistics screens as a learner and checks that their numbers agree with each other
 * and with the cards learned. The graph tests share `openGraph`, whose learner gains a card a day,
 * so on day n the count is n, and `dayLabel` gives the date for the same n. Positions on the graph
 * are fractions of its width, which `at` turns into pixels.
 */
import { expect, test } from 'vitest';
import { Learner } from './Learner';
import { learnFive, setOnline } from './steps';

const sum = (values: number[]) => values.reduce((total, value) => total + value, 0);
const axis = ({ page }: Learner) => page.locator('.graph-axis time').allInnerTexts();

/** Of the 90 days that end yesterday. */
function dayLabel(day: number): string {
  const date = new Date();
  // Day 90 gives today minus 1, which is yesterday, and day 1 gives today minus 90. `setDate`
  // carries numbers below 1 over into the months before.
  date.setDate(date.getDate() - 91 + day);
  return date.toLocaleDateString('en', { day: 'numeric', month: 'short' });
}

/** A card a day, for 90 days. */
async function openGraph(size: 'phone' | 'wide') {
  const learner = await Learner.open({ size, path: '#statistic/graphProgress', progress: { known: 90, days: 90 } });
  await learner.arrivesAt('statDetail');
  // The plot is measured only once the axis is drawn. `at` keeps using this one measurement, so
  // the layout must not shift afterwards.
  await expect.poll(() => axis(learner)).toContain(dayLabel(1));
  const { x, y, width, height } = (await learner.page.locator('.graph-plot').boundingBox())!;
  return { learner, at: (place: number) => ({ x: x + place * width, y: y + height / 2 }) };
}

test('after five new cards, progress, its sheet and both screens of meters agree with home', async () => {
  const learner = await Learner.open();
  const { page } = learner;
  await learner.tap('Learn');
  await learnFive(learner, { isFirstGrade: true });
  await learner.tap('Home');
  await learner.seesAtHome(5, 'Learn');
  const atHome = await learner.numbers('#index .stats b');

  await learner.tap(/5 Learned/);
  await page.locator('#progress').getByText('you know 5 flashcards').waitFor();
  expect(await learner.numbers('#progress .stats b')).toEqual(atHome);
  await learner.tap('More info');
  expect((await learner.numbers('#bottom-dialog li b')).slice(0, 3)).toEqual(atHome);
  await page.getByRole('dialog').getByRole('button', { name: 'More' }).click();

  for (const title of ['By level', 'By category']) {
    await learner.arrivesAt('statistic');
    await learner.tap(new RegExp(title));
    await learner.sees(title);
    await learner.arrivesAt('statDetail');
    // The session has opened a bonus, which counts in its own row and is no card that the learner knows.
    await expect.poll(async () => sum(await learner.numbers('#statDetail li:not(#bonus_130000) .done'))).toBe(5);
    // In JavaScript 0 / 0 is `NaN`, which would end up in the class name of a meter that has
    // nothing to count.
    expect(await page.locator('.meter-wrap.pNaN').count()).toBe(0);
    await page.goBack();
  }
});

test('the graph reads out a day, and zooms by a drag and by keys', async () => {
  const { learner, at } = await openGraph('wide');
  const { mouse, keyboard } = learner.page;
  const readOut = () => learner.page.locator('.graph-tooltip').innerText();
  // 90 days have 89 gaps between them: day 1 lies at 0, day 90 at 1 and day 31 at 30 / 89.
  const moveTo = (day: number) => mouse.move(at((day - 1) / 89).x, at(0).y);
  expect(await learner.numbers('.graph-y-axis li')).toEqual([0, 20, 40, 60, 80, 100]);
  await moveTo(31);
  expect(await readOut()).toBe(`${dayLabel(31)}\nCards you know: 31\nCards in your long-term memory: 0`);

  await mouse.down();
  await moveTo(11);
  await mouse.up();
  // The drag went from right to left, from day 31 to day 11, and still gives a range in rising
  // order. The other axis shrinks with it, as the highest count in view is now 31 and no longer
  // 90.
  expect(await axis(learner)).toEqual([11, 21, 31].map(dayLabel));
  expect(await learner.numbers('.graph-y-axis li')).toEqual([0, 10, 20, 30, 40]);
  await mouse.move(at(0.5).x, at(0.5).y);
  // The middle of days 11 to 31 is day 21, so one step to the left reads out day 20.
  await keyboard.press('ArrowLeft');
  expect(await readOut()).toContain('Cards you know: 20');

  await learner.tap('Show everything');
  expect(await axis(learner)).toContain(dayLabel(1));
  await keyboard.press('+');
  // A range halved around its middle begins a quarter of the way in: 1 + 89 / 4 = 23.25, hence day
  // 23.
  expect(await axis(learner)).toContain(dayLabel(23));
});

test('two fingers zoom the graph, and the next visit shows all of it', async () => {
  const { learner, at } = await openGraph('phone');
  const screen = await learner.page.context().newCDPSession(learner.page);
  // The index serves as the touch's id, so each finger keeps its identity from start to move.
  // `touchEnd` is sent without places, as no finger is left on the screen.
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...places: number[]) =>
    screen.send('Input.dispatchTouchEvent', { type, touchPoints: places.map((place, id) => ({ id, ...at(place) })) });
  await touch('touchStart', 0.4, 0.6);
  await touch('touchMove', 0.1, 0.9);
  await touch('touchEnd');
  // The fingers' distance grows from 0.2 to 0.8, a zoom by four around the middle. That leaves 89
  // / 4 = 22.25 days about day 45.5, beginning at 34.4.
  await expect.poll(() => axis(learner)).toContain(dayLabel(34));

  await learner.page.locator('#navbar_progress').click();
  await learner.arrivesAt('progress');
  await learner.page.goBack();
  await expect.poll(() => axis(learner)).toContain(dayLabel(1));
});

test('a new learner hears that the graph needs more days, and is led home when there is no page before', async () => {
  const learner = await Learner.open({ path: '#statistic/graphProgress' });
  const dialog = learner.page.getByRole('dialog').filter({ hasText: 'a few more days' });
  await dialog.getByRole('button').click();
  await learner.arrivesAt('index');

  await learner.page.evaluate('location.hash = "statistic/byMoon"');
  await learner.page.getByText('Nothing to count here yet.').waitFor();
  await learner.sees('By level');
});

test('the page "About" drafts a mail; offline, Contact and sharing say so', async () => {
  const learner = await Learner.open({ phone: 'android', path: '#dashboard', progress: { known: 12 } });
  const { page } = learner;
  const notice = page.getByRole('dialog').filter({ hasText: 'requires an internet connection' });
  await learner.tap('About');
  await learner.tap('Tell a friend by e-mail');
  // The text in a mail link is percent-encoded, so the calls are decoded before the plain sentence
  // is looked for.
  const drafts = () =>
    page.evaluate(() => decodeURIComponent(JSON.stringify(window.phone.calls.filter(({ method }) => method === 'openUrl'))));
  await expect.poll(drafts).toContain('I already know 12 words');

  await page.goBack();
  await setOnline(learner, false);
  await learner.tap('Contact');
  // Closes the first notice, so that the wait at the end can only be met by the one that sharing
  // brings up.
  await notice.getByRole('button').click();
  await page.locator('#navbar_progress').click();
  await learner.tap('More info');
  await page.getByRole('button', { name: 'Share my progress' }).click();
  await notice.waitFor();
  expect(await page.locator('#bottom-dialog').isVisible()).toBe(false);
});
