import { expect, it } from 'vitest';
import { openTestCourse } from '../utils/database/testCourse';
import { Page } from './Page';

it('leads from page to page within a category, and never to a bonus', async () => {
  const kinds = [{}, {}, { tags: 'mem' }, {}, { typeCard: 'PAGE_GEN' }, {}, { category: '200' }, { category: '200' }];
  await openTestCourse({ cards: kinds.map((kind) => ({ typeCard: 'PAGE', ...kind })) });
  const around = kinds.map(async (_, index) => {
    const page = (await Page.load(index + 1))!;
    return [(await page.getPreviousPage())?.id, (await page.getNextPage())?.id];
  });
  const none = undefined;
  expect(await Promise.all(around)).toEqual([
    [none, 2],
    [1, none],
    [2, 4],
    [none, none],
    [4, 6],
    [none, none],
    [none, 8],
    [7, none],
  ]);
});

it('takes a card for no page', async () => {
  await openTestCourse({ cards: [{}] });
  expect([await Page.load('1'), await Page.load('2'), await Page.load('x')]).toEqual([null, null, null]);
});

it('keeps of the markup in a title only its bold', async () => {
  await openTestCourse({ cards: [{ typeCard: 'PAGE', en: '<a href="#x"><b>Ser</b> or</a> <i>estar</i>' }] });
  expect((await Page.load(1))!.title).toBe('<b>Ser</b> or estar');
});
