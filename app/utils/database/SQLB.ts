import type { SqlValue, Statement } from '../../platform/sql/SqlEngine';
import { columnsOf, type TableName } from './schema';

type Row = Record<string, unknown>;

/**
 * Statements that write one row object. Only members that are columns of the table take part, so no name from outside reaches the SQL;
 * every value is bound.
 */
export const SQLB = {
  /** With `ignoreDoubles`, a row whose key exists already is skipped. */
  buildInsertSQL(table: TableName, row: Row, ignoreDoubles = false): Required<Statement> {
    return SQLB.buildInsertOrReplaceSQL(ignoreDoubles ? 'INSERT OR IGNORE' : 'INSERT', table, row);
  },

  buildInsertOrReplaceSQL(verb: 'INSERT' | 'INSERT OR IGNORE' | 'INSERT OR REPLACE', table: TableName, row: Row): Required<Statement> {
    const names = SQLB.getAttributesList(table, row);
    return [`${verb} INTO ${table} (${names}) VALUES (${names.map(() => '?')})`, SQLB.getMembersValue(row, names)];
  },

  /** Has no condition: the caller appends " WHERE …" and its values. */
  buildUpdateSQL(table: TableName, row: Row): Required<Statement> {
    const names = SQLB.getAttributesList(table, row);
    return [`UPDATE ${table} SET ${names.map((name) => `"${name}" = ?`).join(', ')}`, SQLB.getMembersValue(row, names)];
  },

  /** The members of the row object that are columns of the table. */
  getAttributesList(table: TableName, row: Row): string[] {
    const columns = columnsOf(table);
    const names = Object.keys(row).filter((name) => Object.hasOwn(columns, name));
    if (names.length === 0) throw new Error(`Nothing to write into the table ${table}`);
    return names;
  },

  /** The values to bind: a missing one is an empty text, a flag is 1 or 0. */
  getMembersValue: (row: Row, names: string[]): SqlValue[] => names.map((name) => bound(row[name])),
};

function bound(value: unknown): SqlValue {
  if (value === undefined) return '';
  return typeof value === 'boolean' ? Number(value) : (value as SqlValue);
}
