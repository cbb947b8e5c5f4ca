import type { Statement } from '../../../platform/sql/SqlEngine';
import type { CardRecord } from '../cardClass';
import { DBSQL } from '../DBSQL';
import { contentKind } from '../opening/contentKind';
import { copyUserCards, textColumns } from '../opening/userCards';
import { SQLB } from '../SQLB';
import { USER_ID_DELIMITER } from '../schema';

// The texts of the records are plain: what a stored text needs is done here.

/** Stores a new card of the learner and answers its id. */
export const insertUserCard = (card: CardRecord): Promise<number> =>
  DBSQL.transaction(async (run) => {
    const { insertId } = await run(...SQLB.buildInsertSQL('user_card', getUserCardForDb(card)));
    if (insertId <= USER_ID_DELIMITER) throw new Error('The new card has no id of its own');
    await run(...showUserCard(insertId));
    return insertId;
  });

/** Stores what the learner made of a card that exists, be it theirs or the course's. */
export function saveUserCard(card: CardRecord & { id: number | string }): Promise<void> {
  const [update, values] = SQLB.buildUpdateSQL('user_card', getUserCardForDb(card));
  return DBSQL.batch([
    ['INSERT OR IGNORE INTO user_card (id) VALUES (?)', [card.id]],
    [`${update} WHERE id = ?`, [...values, card.id]],
    showUserCard(card.id),
  ]);
}

/** As it will show after the course is loaded anew. */
const showUserCard = (id: number | string): Statement => [`${copyUserCards(contentKind())} AND own.id = ?`, [id]];

/** The texts go by language. Neither side of a card can be emptied, its examples can. */
function getUserCardForDb({ original, translation, moreTxt, moreTxtTr, ...card }: CardRecord): Record<string, unknown> {
  const columns = textColumns(contentKind());
  const row = {
    ...card,
    [columns.original]: escapePercent(original) || null,
    [columns.translation]: escapePercent(translation) || null,
    [columns.example]: escapePercent(moreTxt),
    [columns.translatedExample]: escapePercent(moreTxtTr),
  };
  return Object.fromEntries(Object.entries(row).filter(([, value]) => value != null));
}

/** Stored texts may be percent-encoded: a "%" that looks like it is not read as one. */
const escapePercent = (text: string): string => text.replace(/%(?=[\dA-F])/g, '%25');
