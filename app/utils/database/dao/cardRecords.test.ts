import { expect, it } from 'vitest';
import { openTestCourse } from '../testCourse';
import { selectCards, selectCategories } from './cardRecords';
import { getCardFromId } from './lookups';
import { addProgress } from './testProgress';

it('gives a card that was never answered the defaults', async () => {
  await openTestCourse({ cards: [{ tags: 'travel', txt_es: 'ejemplo' }] });
  const card = await getCardFromId(1);
  expect(card).toMatchObject({ original: 'es 1', translation: 'en 1', moreTxt: 'ejemplo', moreTxtTr: '', tags: 'travel', level: 1 });
  expect(card).toMatchObject({ type: -1000, factor: 2.5, lastFactor: 2.5, favourite: 0 });
  expect(card).not.toHaveProperty('card_stat_id');
});

it('reads the progress into the fields of the record', async () => {
  await openTestCourse({ cards: [{}] });
  const times = { firstViewTime: 1, previousInterval: 2, interval: 3, previousDue: 4, due: 5.5, previousEFactor: 2.1, eFactor: 2.2 };
  const counts = { reponseNb: 6, successiveRep: 7, thinkingDuration: 8, totalDuration: 9, averageDuration: 10, nbOK: 11, nbKO: 12 };
  await addProgress([1], { ...times, ...counts, tState: 2, favourite: 1 });
  expect(await getCardFromId(1)).toMatchObject({
    ...{ card_stat_id: 1, firstAnswered: 1, lastInterval: 2, interval: 3, lastDue: 4, due: 5.5, lastFactor: 2.1, factor: 2.2 },
    ...{ reps: 6, successive: 7, thinkingTime: 8, reviewTime: 9, averageTime: 10, yesCount: 11, noCount: 12, type: 2, favourite: 1 },
  });
});

it.each([
  // stored, read
  ['caf%C3%A9', 'café'],
  ['100 %', '100 %'],
  ['5%25', '5%'],
  ['%e9', '%e9'],
  ['%3f', '%3f'],
  ['%2C%3C', '%2C<'],
  ['100%4', '100%4'],
  ['undefined', ''],
])('reads the stored text "%s" as "%s"', async (stored, read) => {
  await openTestCourse({ cards: [{ es: stored }] });
  expect((await getCardFromId(1))?.original).toBe(read);
});

it('gives a page its title and content, as they are stored', async () => {
  await openTestCourse({ cards: [{ typeCard: 'PAGE', en: 'A %C3%A9', txt_en: '<p>B</p>' }] });
  expect(await getCardFromId(1)).toMatchObject({ title: 'A %C3%A9', content: '<p>B</p>', original: '', translation: '' });
});

it('takes the texts of a monolingual course from the learned language', async () => {
  const page = { typeCard: 'PAGE', es: 'Título', txt_es: '<p>Texto</p>' };
  await openTestCourse({ cards: [{ txt_all: 'otro' }, page], localized: { TRANSLATION_AVAILABLE: [] } });
  const [card, read] = await selectCards('SELECT * FROM card');
  expect(card).toMatchObject({ original: 'es 1', translation: 'def 1', moreTxtTr: '' });
  expect(read).toMatchObject({ title: 'Título', content: '<p>Texto</p>' });
});

it.each([
  [true, ['789722', '100']],
  [false, ['100']],
])('lists the top category of the packs when the course has some: %s', async (HAS_PACKS, ids) => {
  const categories = [{ id: '789937' }, { id: '789722' }, { id: '100', txt_en: '<p>One</p><p>Two</p>', father_cat_id: '7' }];
  await openTestCourse({ categories, localized: { HAS_PACKS } });
  const listed = await selectCategories('SELECT * FROM unified_category_view ORDER BY priority');
  expect(listed.map(({ id }) => id)).toEqual(ids);
  expect(listed.at(-1)).toMatchObject({ description: 'One<p>Two</p>', parentId: '7', isUserCategory: false });
});
