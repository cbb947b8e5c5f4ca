import type { Database } from 'sql.js';
import type { Statement } from '../../app/platform/sql/SqlEngine';
import type { ContentKind } from '../../app/utils/database/opening/contentKind';
import { type Content, contentStatements } from '../../app/utils/database/opening/contentStatements';

/** Of an import, nothing but its tables and inserts: no index, no view, nothing of the learner. */
export const bareStatements = (content: Content, kind: ContentKind): Statement[] =>
  contentStatements(content, kind).filter(([sql]) => /^CREATE TABLE|VALUES/.test(sql));

/** Row by row, as fast as the engine can: one transaction, and each text prepared once. */
export function runBare(database: Database, statements: Statement[]): void {
  database.run('BEGIN');
  let sql = '';
  let prepared = database.prepare('SELECT 1');
  for (const [next, params] of statements) {
    if (next !== sql) prepared = database.prepare(next);
    sql = next;
    prepared.run(params);
  }
  database.run('COMMIT');
}
