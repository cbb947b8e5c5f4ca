import { loadSqlite } from '../../app/platform/sql/PageSqlite';
import type { Statement } from '../../app/platform/sql/SqlEngine';
import { DBSQL } from '../../app/utils/database/DBSQL';
import { runBare } from './bareEngine';

/** The open database with its rows and indexes, without its triggers. */
export async function copyDatabase() {
  const bare = new (await loadSqlite()).Database();
  const schema = await DBSQL.select<{ type: string; name: string; sql: string }>(
    "SELECT * FROM sqlite_master WHERE type <> 'trigger' AND name NOT LIKE 'sqlite%'",
  );
  for (const { sql } of schema) bare.run(sql);
  for (const { name } of schema.filter(({ type }) => type === 'table')) {
    const rows = (await DBSQL.select(`SELECT * FROM ${name}`)).map(Object.values);
    runBare(
      bare,
      rows.map((row): Statement => [`INSERT INTO ${name} VALUES (${row.map(() => '?')})`, row]),
    );
  }
  return bare;
}
