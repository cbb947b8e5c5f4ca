import type { SqlEngine, Statement } from './SqlEngine';

/** Tables whose changes are noted, each with its key column. */
export type TableKeys = Readonly<Record<string, string>>;

/**
 * Which rows changed, noted beside their tables. With each change a row gets a new mark, higher than any before. A reader
 * remembers the last mark that it has dealt with and asks for those above it. A row that is noted and not there was deleted.
 */
const CREATE_TOUCHED =
  'CREATE TABLE IF NOT EXISTS touched (mark INTEGER PRIMARY KEY AUTOINCREMENT, name TEXT, id, time INTEGER, UNIQUE (name, id))';

/** In milliseconds. SQLite reads the same clock as the app. */
const NOW = "CAST(round((julianday('now') - 2440587.5) * 86400000) AS INTEGER)";

/** The file of an earlier version has marks without a time, and triggers that note none. */
export async function createTouched(engine: SqlEngine): Promise<void> {
  await engine.run(CREATE_TOUCHED);
  if ((await engine.run("SELECT 1 FROM pragma_table_info('touched') WHERE name = 'time'")).rows.length) return;
  const { rows } = await engine.run("SELECT name FROM sqlite_master WHERE type = 'trigger' AND name LIKE 'touched %'");
  await engine.runAll([...rows.map(({ name }): Statement => [`DROP TRIGGER "${name}"`]), ['ALTER TABLE touched ADD COLUMN time INTEGER']]);
}

/** Bind the last mark that the reader has dealt with. */
export const SELECT_TOUCHED = 'SELECT mark, name, id, time FROM touched WHERE mark > ? ORDER BY mark';

export type Touched = { mark: number; name: string; id: string | number; time?: number | null };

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
      INSERT INTO touched (name, id, time) VALUES ('${table}', ${id}, ${NOW});
    END`,
  ];
}
