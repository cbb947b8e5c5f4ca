import { loadSqlite } from '../app/platform/sql/PageSqlite';
import type { Statement } from '../app/platform/sql/SqlEngine';
import { contentKind } from '../app/utils/database/build/contentKind';
import { contentStatements } from '../app/utils/database/build/contentStatements';
import { DBImporter } from '../app/utils/database/DBImporter';
import { openTestCourse } from '../app/utils/database/testCourse';
import { generateCourse } from '../scripts/course/generate.mjs';

const RUNS = 15;
const median = (values: number[]) => values.sort((a, b) => a - b)[values.length >> 1]!;

async function timed(work: () => unknown): Promise<number> {
  const start = performance.now();
  await work();
  return performance.now() - start;
}

/** The import of a course, indexes and all, against nothing but its tables and inserts. */
export async function measure() {
  const content = generateCourse({ cards: 10_000 });
  const ratios = [];
  for (let run = 0; run < RUNS; run++) {
    const database = await openTestCourse();
    const ours = await timed(() => DBImporter.importContent(database, async () => content));
    await database.close();
    const bare = contentStatements(content, contentKind()).filter(([sql]) => /^CREATE TABLE|VALUES/.test(sql));
    ratios.push(ours / (await timeOnBareEngine(bare)));
  }
  return [{ name: 'import of 10,000 cards', value: median(ratios), unit: '× its bare inserts', limit: 2 }];
}

async function timeOnBareEngine(statements: Statement[]): Promise<number> {
  const { Database } = await loadSqlite();
  const database = new Database();
  const ms = await timed(() => {
    database.run('BEGIN');
    let sql = '';
    let prepared = database.prepare('SELECT 1');
    for (const [next, params] of statements) {
      if (next !== sql) prepared = database.prepare(next);
      sql = next;
      prepared.run(params);
    }
    database.run('COMMIT');
  });
  database.close();
  return ms;
}
