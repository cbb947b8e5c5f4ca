import { loadSqlite } from '../../app/platform/sql/PageSqlite';
import type { SqlValue } from '../../app/platform/sql/SqlEngine';
import { DBSQL } from '../../app/utils/database/DBSQL';

/** Copies the cards and the progress of the open course, and answers the way to ask that copy. */
export async function copyToBareEngine() {
  const bare = new (await loadSqlite()).Database();
  const schema = await DBSQL.select<{ sql: string }>(
    "SELECT sql FROM sqlite_master WHERE tbl_name IN ('card', 'card_stat') AND type <> 'trigger' AND sql <> ''",
  );
  for (const { sql } of schema) bare.run(sql);
  for (const table of ['card', 'card_stat']) {
    const rows = await DBSQL.select(`SELECT * FROM ${table}`);
    const insert = bare.prepare(`INSERT INTO ${table} VALUES (${Object.keys(rows[0]!).map(() => '?')})`);
    bare.run('BEGIN');
    for (const row of rows) insert.run(Object.values(row));
    bare.run('COMMIT');
  }
  return (sql: string, params: SqlValue[]) => bare.exec(sql, params);
}
