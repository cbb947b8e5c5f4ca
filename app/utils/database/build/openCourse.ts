import { openDatabase } from '../../../platform/sql/openDatabase';
import type { SqlDatabase } from '../../../platform/sql/SqlDatabase';
import { Device } from '../../Device';
import { Localization } from '../../Localization';
import { DBImporter } from '../DBImporter';
import { columnsOf } from '../schema';
import { asRejection, rejectUnsupportedBrowser } from './BrowserRejection';
import { contentKind } from './contentKind';
import { readLatestContent } from './latestContent';
import { isOutdated, loadedContent, offeredContent } from './loadedContent';
import { prepareUserTables, readColumns } from './userTables';

/** Each course has a database of its own. That of the build's own course keeps the name it always had. */
export function databaseName(): string {
  const course = Localization.getGeneralAppVersion();
  return course === Localization.getOriginalAppVersion().replace(/-lite$/, '') ? 'zorvDB' : `zorvDB_${course}`;
}

/** Opens the database of the active course, with the learner's rows in it and the course as the build has it. */
export async function openCourse(options: { rebuildContent?: boolean; takeOver?: boolean } = {}): Promise<SqlDatabase> {
  rejectUnsupportedBrowser();
  // A browser's database starts without a course, so its file can travel while the engine loads.
  const content = Device.isWeb ? readLatestContent() : undefined;
  content?.catch(() => {});
  const database = await openDatabase(databaseName(), { keep: !Device.isWebPlatform, takeOver: options.takeOver }).catch((error) => {
    throw asRejection(error);
  });
  try {
    await prepareUserTables(database, contentKind());
    await fillCourse(database, options.rebuildContent, () => content ?? readLatestContent());
    return database;
  } catch (error) {
    await database.close();
    throw error;
  }
}

/** Loads the course into its database if that is needed, or in any case. */
export async function fillCourse(database: SqlDatabase, rebuildContent = false, read = readLatestContent): Promise<void> {
  if (rebuildContent || (await needsContent(database))) await DBImporter.importContent(database, read);
}

async function needsContent(database: SqlDatabase): Promise<boolean> {
  const offered = offeredContent();
  return isOutdated(loadedContent(offered.course), offered) || !(await hasContent(database));
}

/** False also where the content tables are those of an earlier version. */
async function hasContent(database: SqlDatabase): Promise<boolean> {
  const present = await readColumns(database);
  const needed = (['card', 'category'] as const).flatMap((table) =>
    Object.keys(columnsOf(table, contentKind())).map((name) => `${table}.${name}`),
  );
  if (!needed.every((column) => present.has(column))) return false;
  return (await database.run('SELECT 1 FROM category LIMIT 1')).rows.length > 0;
}
