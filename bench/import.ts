import { loadSqlite } from '../app/platform/sql/PageSqlite';
import type { Statement } from '../app/platform/sql/SqlEngine';
import { DBImporter } from '../app/utils/database/DBImporter';
import { contentKind } from '../app/utils/database/opening/contentKind';
import { openTestCourse } from '../app/utils/database/testCourse';
import { generateCourse } from '../scripts/course/generate.mjs';
import { bareStatements, runBare } from './pages/bareEngine';
import { ratio, timed } from './ratio.mjs';

/**
 * The import of a course, indexes and all, against nothing but its tables and inserts. The median falls on warm code:
 * the first dozen imports of a process take about twice as long.
 */
export async function measure() {
  const content = generateCourse({ cards: 10_000 });
  const importCourse = async () => {
    const database = await openTestCourse();
    const ms = await timed(() => DBImporter.importContent(database, async () => content));
    await database.close();
    return ms;
  };
  const value = await ratio(15, importCourse, () => timeOnBareEngine(bareStatements(content, contentKind())));
  return [{ name: 'import of 10,000 cards', value, unit: '× its bare inserts', limit: 1.5 }];
}

async function timeOnBareEngine(statements: Statement[]): Promise<number> {
  const { Database } = await loadSqlite();
  const database = new Database();
  const ms = await timed(() => runBare(database, statements));
  database.close();
  return ms;
}
