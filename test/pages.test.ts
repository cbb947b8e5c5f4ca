import { expect, test } from 'vitest';
import { findRoute } from '../app/routers/routes';
import { readSources } from '../scripts/course/sources.mjs';
import { openApp } from './app';

const { pages } = readSources();

test.each(['en', 'fr'])('every page of the course has its text in "%s", and no link of it leads nowhere', async (language) => {
  const page = await openApp({ language });
  await page.locator('#mainFooter a').first().waitFor();
  for (const { id, [`title_${language}`]: title } of pages) {
    await page.evaluate((hash) => {
      location.hash = hash;
    }, `page/${id}`);
    await expect.poll(() => page.locator('#pageTitle').textContent(), { message: id, interval: 5 }).toBe(title);
    const links = page.locator('#page a');
    for (const href of await links.evaluateAll((all) => all.map((link) => link.getAttribute('href') ?? ''))) {
      expect(href, id).toMatch(/^(#\w|https:|mailto:)/);
      if (href.startsWith('#')) expect(findRoute(href), `${id}: ${href}`).toBeDefined();
    }
  }
});

test('the learner chooses cards in a lesson, and comes back to the same place', async () => {
  const page = await openApp({ path: '#page/1900101' });
  const lastCard = page.locator('.cardlist-element').last();
  await lastCard.getByLabel('learn this flashcard').click();
  await lastCard.getByText('In your learning stack').waitFor();
  const place = () => page.locator('#page').evaluate(({ scrollTop }) => scrollTop);
  const left = await place();
  expect(left).toBeGreaterThan(0);

  await page.locator('#navbar_explore').click();
  await page.locator('#explore.active:not(.animation-active)').waitFor();
  await page.locator('[data-back]').click();
  await lastCard.getByText('In your learning stack').waitFor();
  await expect.poll(place).toBe(left);

  await page.getByLabel('Finding your way').click();
  await page.locator('#pageTitle').getByText('Finding your way').waitFor();
  await expect.poll(place).toBe(0);
});

test('an address without a page says so and leads on', async () => {
  const page = await openApp({ path: '#page/300' });
  await page.locator('#page').getByText('I can’t find this page.').waitFor();
  await page.locator('#page').getByRole('link', { name: 'Home' }).click();
  await page.locator('#index.active').waitFor();
});

test('the tenth tap on the logo of the information page opens the update of the content', async () => {
  const page = await openApp({ path: '#page/140100' });
  for (let taps = 0; taps < 9; taps++) await page.locator('.zorv_logo').click();
  expect(page.url()).toContain('#page/140100');
  await page.locator('.zorv_logo').click();
  await page.waitForURL(/#config\/update$/);
});
