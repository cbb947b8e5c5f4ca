import type { Statement } from './SqlEngine';

/** Tables whose changes are noted, each with its key column. */
export type TableKeys = Readonly<Record<string, string>>;

/**
 * Which rows changed, noted beside their tables. With each change a row gets a new mark, higher than any before. A reader
 * remembers the last mark that it has dealt with and asks for those above it. A row that is noted and not there was deleted.
 */
export const CREATE_TOUCHED =
  'CREATE TABLE IF NOT EXISTS touched (mark INTEGER PRIMARY KEY AUTOINCREMENT, name TEXT, id, UNIQUE (name, id))';

/** Bind the last mark that the reader has dealt with. */
export const SELECT_TOUCHED = 'SELECT mark, name, id FROM touched WHERE mark > ? ORDER BY mark';

export type Touched = { mark: number; name: string; id: string | number };

export const createTriggers = (keys: TableKeys): Statement[] =>
  Object.entries(keys).flatMap(([table, key]) => [
    trigger(table, 'INSERT', `NEW.${key}`),
    trigger(table, 'UPDATE', `NEW.${key}`),
    trigger(table, 'DELETE', `OLD.${key}`),
    // Under its old key the row is gone.
    trigger(table, `UPDATE OF ${key}`, `OLD.${key}`),
  ]);

function trigger(table: string, event: string, id: string): Statement {
  // Delete and insert: the OR IGNORE of the statement that fires a trigger also holds for what the trigger inserts.
  // The plus sign hides the key's type, which would keep SQLite from using the index.
  return [
    `CREATE TRIGGER IF NOT EXISTS "touched ${table} ${event}" AFTER ${event} ON ${table} BEGIN
      DELETE FROM touched WHERE name = '${table}' AND id = +${id};
      INSERT INTO touched (name, id) VALUES ('${table}', ${id});
    END`,
  ];
}
