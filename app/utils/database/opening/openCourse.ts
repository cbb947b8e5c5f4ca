import { openDatabase } from '../../../platform/sql/openDatabase';
import type { SqlDatabase } from '../../../platform/sql/SqlDatabase';
import { unlessAborted } from '../../../platform/unlessAborted';
import { Device } from '../../device/Device';
import { LocalParams } from '../../device/LocalParams';
import { Localization } from '../../localization/Localization';
import { DBImporter } from '../DBImporter';
import { columnsOf } from '../schema';
import { asRejection, rejectUnsupportedBrowser } from './BrowserRejection';
import { contentFileName } from './contentFiles';
import { contentKind } from './contentKind';
import type { Content } from './contentStatements';
import { databaseName } from './databaseName';
import { readLatestContent } from './latestContent';
import { isOutdated, loadedContent, offeredContent } from './loadedContent';
import { prepareUserTables, readColumns } from './userTables';

type Filling = { rebuildContent?: boolean; signal?: AbortSignal };

/** Opens the database of the active course, with the learner's rows in it and the course as the build has it. */
export async function openCourse(options: Filling & { takeOver?: boolean } = {}): Promise<SqlDatabase> {
  rejectUnsupportedBrowser();
  // A browser's database starts without a course, so its file can travel while the engine loads.
  const read = Device.isWeb ? readAhead() : readLatestContent;
  const { takeOver, signal } = options;
  const database = await openDatabase(databaseName(), { keep: !Device.isWebPlatform, takeOver, signal }).catch((error) => {
    throw asRejection(error);
  });
  try {
    await prepareUserTables(database, contentKind());
    await fillCourse(database, options, read);
    signal?.throwIfAborted();
    return database;
  } catch (error) {
    await database.close();
    throw error;
  }
}

function readAhead(): () => Promise<Content> {
  const name = contentFileName();
  const content = readLatestContent();
  content.catch(() => {});
  // The learner may have chosen another language meanwhile.
  return () => (name === contentFileName() ? content : readLatestContent());
}

/** Loads the course into its database if that is needed, or in any case. */
export async function fillCourse(database: SqlDatabase, { rebuildContent, signal }: Filling = {}, read = readLatestContent): Promise<void> {
  const isScheduled = LocalParams.getContentReloadScheduled() === true;
  if (!rebuildContent && !isScheduled && !(await needsContent(database))) return;
  signal?.throwIfAborted();
  await DBImporter.importContent(database, signal ? () => unlessAborted(read(), signal) : read);
  if (isScheduled && isLearnersCourse()) LocalParams.unScheduleContentReload();
}

/** Every start opens the build's course first, on its way to the one that was used last. */
const isLearnersCourse = () => [null, Localization.getAppVersion()].includes(LocalParams.getUserCurrentLeaningLang());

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
