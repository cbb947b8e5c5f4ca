/*
 * Checks that stored progress shows up in the app and moves on. One scenario runs in a browser, on
 * both phones and in development: the learner reviews the due cards and gains a day. The other
 * starts a server of its own and opens two devices on it, which share the server's files but not
 * the learner's progress.
 */
import { mkdir, writeFile } from 'node:fs/promises';
import { expect, inject, test } from 'vitest';
import { type Options, startServer } from './app';
import { Learner } from './Learner';

test.each<[string, Options]>([
  ['a browser', {}],
  ['an Android phone', { phone: 'android' }],
  ['an iPhone', { phone: 'ios' }],
  ['development', { development: true }],
])('in %s a learner who comes back reviews what is due, and the streak grows by a day', async (_, options) => {
  const learner = await Learner.open({ ...options, progress: { known: 30, due: 2, days: 4 } });
  await learner.seesAtHome(30, 'Practice');
  expect(await learner.streak()).toBe(4);
  await learner.tap('Practice');
  await learner.sees('(2) Practice');
  await learner.study('Good', 'Good');
  await learner.sees('End');
  await learner.tap('Home');
  // With nothing left to review the button changes from "Practice" to "Learn", while the count
  // stays at 30 because a review adds no new card.
  await learner.seesAtHome(30, 'Learn');
  await expect.poll(() => learner.streak()).toBe(5);
});

test('a second device finds what its server publishes, and without an account nothing of the first one', async () => {
  const { address, dataFolder, stop } = await startServer();
  await mkdir(`${dataFolder}/storage`);
  await writeFile(`${dataFolder}/storage/news.txt`, 'Hola');
  const first = await Learner.open({ address, progress: { known: 12 } });
  const second = await first.onSecondDevice({ phone: 'ios' });
  await first.seesAtHome(12, 'Learn');
  await second.seesAtHome(0, 'Learn');

  // The request belongs to the browser context and not to the page, so it can still be sent after
  // the page is closed.
  const news = () => second.page.request.get(new URL('api/storage/news.txt', second.page.url()).href);
  expect(await (await news()).text()).toBe('Hola');
  // The shared test server has its own data folder, so the file written above must be unknown
  // there.
  expect((await fetch(`${inject('address')}api/storage/news.txt`)).status).toBe(404);
  // A page that is still open would report the screens that it fetches ahead.
  await Promise.all([first.page.close(), second.page.close()]);
  await stop();
  // A refused connection, unlike an error status, shows that nothing listens on the port any more.
  await expect(news()).rejects.toThrow('ECONNREFUSED');
});
