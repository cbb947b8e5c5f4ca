import { expect, it } from 'vitest';
import { type CardRecord, cardClass } from '../cardClass';
import { DBImporter } from '../DBImporter';
import { DBSQL } from '../DBSQL';
import { openTestCourse } from '../testCourse';
import { getCardFromId } from './lookups';
import { addProgress } from './testProgress';
import { insertUserCards, saveUserCard } from './userCards';

const texts = { original: 'casa 100%25', translation: 'house < "100%"', moreTxt: 'Mi casa.<br />', moreTxtTr: '' };
const newCard = (card: Partial<CardRecord> = {}): CardRecord => ({ ...cardClass, ...texts, ...card });
/** With its texts as they were given. */
async function read(id: number) {
  const card = (await getCardFromId(id))!;
  return { ...card, ...card.typed };
}
const courseRow = async (id: number) => (await DBSQL.select('SELECT * FROM card WHERE id = ?', [id]))[0];

it.each([
  ['of two languages', {}, { es: 'casa 100%2525', en: 'house < "100%"' }],
  ['of one language', { TRANSLATION_AVAILABLE: [] }, { original: 'casa 100%2525', translation: 'house < "100%"' }],
])('stores a new card in a course %s under an id of the learner, in the learning stack', async (_, localized, stored) => {
  await openTestCourse({ cards: [{}], localized });
  const card = newCard({ level: '7', category: '90000001' });
  expect(await insertUserCards([card, card])).toEqual([90000001, 90000002]);
  expect(await read(90000002)).toMatchObject({ ...texts, level: 7, category: '90000001', type: -11, card_stat_id: 90000002 });
  expect(await courseRow(90000002)).toMatchObject({ lvlSpeak: 7 });
  const [row] = await DBSQL.select('SELECT * FROM user_card WHERE id = 90000002');
  expect(row).toMatchObject(stored);
});

it('never puts a new card in the place of one of the course', async () => {
  await openTestCourse({ cards: [{}] });
  await DBSQL.batch([['DELETE FROM user_card'], ["DELETE FROM sqlite_sequence WHERE name = 'user_card'"]]);
  await expect(insertUserCards([newCard()])).rejects.toThrow('no id of its own');
  expect((await read(1)).original).toBe('es 1');
  expect(await DBSQL.select('SELECT * FROM user_card')).toEqual([]);
});

it('stores no card when their places in the stack cannot be stored', async () => {
  await openTestCourse({ cards: [{}] });
  await DBSQL.run("CREATE TRIGGER full BEFORE INSERT ON card_stat WHEN NEW.card_id = 90000002 BEGIN SELECT RAISE(ABORT, 'full'); END");
  await expect(insertUserCards([newCard(), newCard()])).rejects.toThrow('full');
  expect(await DBSQL.select('SELECT id FROM user_card WHERE id > 90000000 UNION SELECT id FROM card')).toEqual([{ id: 1 }]);
});

it.each([
  ['a text', [newCard({ moreTxt: 'a'.repeat(20_001) })], { limit: 'text', found: 20_001 }],
  ['all cards together', Array(1100).fill(newCard({ moreTxt: 'ł'.repeat(10_000) })), { limit: 'ownCards' }],
])('stores no card when %s would not fit into a sync', async (_, cards, error) => {
  await openTestCourse({ cards: [{}] });
  await expect(insertUserCards([newCard(), ...cards])).rejects.toMatchObject(error);
  expect(await DBSQL.select('SELECT id FROM user_card WHERE id > 90000000 UNION SELECT id FROM card')).toEqual([{ id: 1 }]);
  expect(await insertUserCards([newCard()])).toHaveLength(1);
});

it('keeps a text that is given as null', async () => {
  await openTestCourse({ cards: [{}] });
  await saveUserCard({ ...(await read(1)), ...texts });
  await saveUserCard({ ...(await read(1)), original: null as never, moreTxt: null as never });
  expect(await read(1)).toMatchObject(texts);
});

it('changes what the learner can edit, and keeps the rest of the card', async () => {
  const rest = { row: '5', flags: 'LITE', pack_id: 'pack_1', lvlSpeak: '9', phon: 'kasa', trans_es: 'trans', trans_txt_es: 'trans txt' };
  await openTestCourse({ cards: [{ ...rest, txt_es: 'Ejemplo', level: '2' }], localized: { HAS_PRONOUNCIATION: true } });
  await addProgress([1], { eFactor: 1.9 });
  const card = await read(1);
  await saveUserCard({ ...card, translation: 'new', moreTxt: '', sound: 'keep' });
  const expected = {
    ...{ linked_card: '1', translation: 'new', txt_original: '', sound: 'keep', level: 2, card_stat_id: 1 },
    ...{ row: 5, flags: 'LITE', pack_id: 'pack_1', lvlSpeak: 9, phon: 'kasa', trans_original: 'trans', trans_txt_original: null },
  };
  expect(await courseRow(1)).toMatchObject(expected);
  await saveUserCard({ ...(await read(1)), original: 'nuevo', translation: 'newer' });
  expect(await courseRow(1)).toMatchObject({ ...expected, original: 'nuevo', translation: 'newer', trans_original: null });
});

it('never empties the text of a card', async () => {
  await openTestCourse({ cards: [{}] });
  const card = await read(1);
  await saveUserCard({ ...card, original: '', translation: 'new' });
  expect(await read(1)).toMatchObject({ original: 'es 1', translation: 'new' });
  await saveUserCard({ ...card, original: 'nuevo', translation: '' });
  expect(await read(1)).toMatchObject({ original: 'nuevo', translation: 'new' });
});

it('shows an edited card as it will be after a sync', async () => {
  await openTestCourse({ cards: [{}, {}] });
  await saveUserCard({ ...(await read(1)), ...texts });
  const [edited, other] = [await read(1), await read(2)];
  await DBImporter.importUserCards();
  expect([await read(1), await read(2)]).toEqual([edited, other]);
});
