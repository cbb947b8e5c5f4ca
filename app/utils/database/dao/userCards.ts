import { isNotKept } from '../../../platform/sql/DatabaseError';
import type { Statement } from '../../../platform/sql/SqlEngine';
import { Util } from '../../base/Util';
import { CONST } from '../../constants/Constants';
import { type CardRecord, cardClass } from '../cardClass';
import { DBSQL } from '../DBSQL';
import { demandRoomForCards, demandShortTexts } from '../demandFit';
import { contentKind } from '../opening/contentKind';
import { copyUserCards, textColumns } from '../opening/userCards';
import { SQLB } from '../SQLB';
import { USER_ID_DELIMITER } from '../schema';
import { PROGRESS_FIELDS } from './cardRecords';

// What a learner writes is stored as it was typed. It becomes markup when it is read, through `learnersHtml`.

/** Stores new cards of the learner with their places in the learning stack, all or none, and answers their ids. */
export async function insertUserCards(cards: CardRecord[]): Promise<number[]> {
  const rows = cards.map(getUserCardForDb);
  await demandRoomForCards(rows);
  const ids: number[] = [];
  const range = () => [ids[0]!, ids.at(-1)!];
  try {
    await DBSQL.transaction(async (run) => {
      for (const row of rows) ids.push((await run(...SQLB.buildInsertSQL('user_card', row))).insertId);
      if (!(ids[0]! > USER_ID_DELIMITER)) throw new Error('The new card has no id of its own');
      for (const [sql, values = []] of showInStack()) await run(`${sql} BETWEEN ? AND ?`, [...values, ...range()]);
    });
  } catch (error) {
    // The cards stand in the open database: whoever tries again would have them twice.
    if (isNotKept(error)) await DBSQL.batch(DELETE_CARDS.map((sql) => [`${sql} BETWEEN ? AND ?`, range()]));
    throw error;
  }
  return ids;
}

const DELETE_CARDS = ['DELETE FROM user_card WHERE id', 'DELETE FROM card WHERE id', 'DELETE FROM card_stat WHERE card_id'];

/** Each statement ends with the id of the cards that it is about. */
function showInStack(): Statement[] {
  const progress = { ...cardClass, type: CONST.TYPE_TOLEARN, firstAnswered: Util.nowInSeconds() };
  const columns = Object.keys(PROGRESS_FIELDS).map((column) => `"${column}"`);
  const values = Object.values(PROGRESS_FIELDS).map((field) => Number(progress[field]));
  return [
    [`${copyUserCards(contentKind())} AND own.id`],
    [`INSERT OR REPLACE INTO card_stat (card_id, ${columns}) SELECT id, ${values.map(() => '?')} FROM user_card WHERE id`, values],
    ['UPDATE card SET card_stat_id = id WHERE id'],
  ];
}

/** Stores what the learner made of a card that exists, be it theirs or the course's. */
export async function saveUserCard(card: CardRecord & { id: number | string }): Promise<void> {
  const [update, values] = SQLB.buildUpdateSQL('user_card', getUserCardForDb(card));
  await DBSQL.batch([
    ['INSERT OR IGNORE INTO user_card (id) VALUES (?)', [card.id]],
    [`${update} WHERE id = ?`, [...values, card.id]],
    showUserCard(card.id),
  ]);
}

/** As it will show after the course is loaded anew. */
const showUserCard = (id: number | string): Statement => [`${copyUserCards(contentKind())} AND own.id = ?`, [id]];

/** The texts go by language. Neither side of a card can be emptied, its examples can. A null keeps what is stored. */
function getUserCardForDb(card: CardRecord): Record<string, unknown> {
  const columns = textColumns(contentKind());
  const values = [
    ...plainColumns.map((name) => [name, card[name]]),
    [columns.original, escapePercent(card.original) || null],
    [columns.translation, escapePercent(card.translation) || null],
    [columns.example, escapePercent(card.moreTxt)],
    [columns.translatedExample, escapePercent(card.moreTxtTr)],
  ];
  demandShortTexts(values.map(([, value]) => value));
  return Object.fromEntries(values.filter(([, value]) => value != null));
}

const plainColumns = [
  'id',
  'card_stat_id',
  'typeCard',
  'usage',
  'genre',
  'image',
  'licence',
  'sound',
  'linked_card',
  'tags',
  'category',
  'level',
] as const;

/** Stored texts may be percent-encoded: a "%" that looks like it is not read as one. */
const escapePercent = (text: string | null) => text?.replace(/%(?=[\dA-F])/g, '%25');
