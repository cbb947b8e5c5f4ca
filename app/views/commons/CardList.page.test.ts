import { beforeEach, expect, it } from 'vitest';
import strings from '../../../course/strings/en.json';
import { Cards } from '../../models/Cards';
import { ZORV } from '../../utils/base/ZORV';
import { DBSQL } from '../../utils/database/DBSQL';
import { addProgress } from '../../utils/database/dao/testProgress';
import { openTestCourse } from '../../utils/database/testCourse';
import { replaceStrings } from '../../utils/localization/STR';
import { CardList } from './CardList';

let list: CardList;

const stored = async () => {
  const rows = await DBSQL.select<{ card_id: number; tState: number }>('SELECT card_id, tState FROM card_stat');
  return Object.fromEntries(rows.map(({ card_id, tState }) => [card_id, tState]));
};

beforeEach(async () => {
  replaceStrings(strings);
  document.body.innerHTML = '<div id="modalContainer" hidden></div>';
  await openTestCourse({ cards: [{}, {}, {}, { typeCard: 'PAGE' }, { tags: 'mem' }] });
  ZORV.course.open();
  const cards = new Cards();
  await cards.fetch('fromCategory', { categoryParentId: '100' });
  list = new CardList(() => {});
  list.cards = cards.models;
});

it('spares pages, locked cards, and a card that was learned after the list was read', async () => {
  await addProgress([2], { tState: 2 });
  await list.changeAll('is-tolearn', () => {});
  expect(await stored()).toEqual({ 1: -11, 2: 2, 3: -11 });
});

it('does not take a card out of review by a tap on the state that it had before', async () => {
  await addProgress([1], { tState: 2 });
  await list.changeState(list.cards[0]!, 'is-normal');
  expect([await stored(), list.cards[0]!.state]).toEqual([{ 1: 2 }, 'is-learning']);
});

it('changes no card when one cannot be stored, and says so', async () => {
  await DBSQL.run("CREATE TRIGGER refuse BEFORE INSERT ON card_stat WHEN new.card_id = 3 BEGIN SELECT raise(ABORT, 'no'); END");
  let isStored = false;
  await list.changeAll('is-tolearn', () => (isStored = true));
  expect([isStored, await stored(), list.cards[0]!.state]).toEqual([false, {}, 'is-normal']);
  expect(document.body.textContent).toContain(strings.stateNotSavedMsg);
});
