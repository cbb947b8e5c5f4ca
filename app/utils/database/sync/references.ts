import type { SqlRow, SqlValue } from '../../../platform/sql/SqlEngine';
import { USER_ID_DELIMITER } from '../schema';
import type { UserTable } from './wire';

/** The tables in which each device counts ids for itself. On the way, keys stand for those. */
export type KeyedTable = 'user_category' | 'user_card' | 'stat';

/** A column that can hold such an id: one above `above` does, and `offset` is added to it there. */
export type Reference = { target: KeyedTable; above: number; offset: number; isText: boolean };

const rowOf = (target: KeyedTable): Reference => ({ target, above: 0, offset: 0, isText: false });
const card: Reference = { ...rowOf('user_card'), above: USER_ID_DELIMITER };
const category: Reference = { target: 'user_category', above: USER_ID_DELIMITER, offset: USER_ID_DELIMITER, isText: true };

/** By table and column, the row's own id among them. What is referred to comes first. */
export const REFERENCES: Record<UserTable, Record<string, Reference>> = {
  user_category: { id: rowOf('user_category'), father_cat_id: category },
  user_card: { id: card, card_stat_id: card, linked_card: { ...card, isText: true }, category },
  card_stat: { card_id: card },
  stat: { id: rowOf('stat') },
  variable: {},
  user_variable: {},
};

/** A copy of the row in which `change` has had its say on each column that can refer to a row. */
export function mapReferences(table: UserTable, row: SqlRow, change: (value: SqlValue, reference: Reference) => SqlValue): SqlRow {
  const changed = { ...row };
  for (const [name, reference] of Object.entries(REFERENCES[table])) if (row[name] != null) changed[name] = change(row[name], reference);
  return changed;
}
