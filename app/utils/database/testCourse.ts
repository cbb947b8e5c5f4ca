import { PageSqlite } from '../../platform/sql/PageSqlite';
import { SqlDatabase } from '../../platform/sql/SqlDatabase';
import { Localization } from '../localization/Localization';
import { type Localized, readLocalized } from '../localization/LocalizedRecord';
import { DBSQL } from './DBSQL';
import { contentKind } from './opening/contentKind';
import type { ContentEntry } from './opening/contentRows';
import { contentStatements } from './opening/contentStatements';
import { prepareUserTables } from './opening/userTables';

export type TestCourse = {
  /** Entries as in a content file. What an entry leaves out gets a plain value: see `card` below. */
  cards?: ContentEntry[];
  categories?: ContentEntry[];
  /** What differs from Spanish explained in English or French. No `TRANSLATION_AVAILABLE` at all makes the course monolingual. */
  localized?: Partial<Localized>;
  /** The interface language. */
  translation?: string;
};

const record = { VERSION: '1.0', LANGUAGE_ORIGINAL: 'es', TRANSLATION_AVAILABLE: ['en', 'fr'] };

/**
 * For tests: a fresh database in memory, built as the app builds it, with a small course, as the database of the active course.
 * `await openTestCourse({ cards: [{ tags: 'survival' }, { level: '3' }] })`
 */
export async function openTestCourse({
  cards = [],
  categories = [],
  localized,
  translation = 'en',
}: TestCourse = {}): Promise<SqlDatabase> {
  Localization.LOCALIZED = readLocalized({ ...record, ...localized });
  Localization.translationLoaded = Localization.isMonoLingual() ? Localization.LOCALIZED.LANGUAGE_ORIGINAL : translation;
  const database = new SqlDatabase(await PageSqlite.open());
  await prepareUserTables(database, contentKind());
  await database.batch(contentStatements({ cards: cards.map(card), categories: categories.map(category) }, contentKind()));
  DBSQL.database = database;
  return database;
}

/** Cards are numbered from 1 and have the texts "es 1" and "en 1", level 1 and no position. */
function card(entry: ContentEntry, index: number): ContentEntry {
  const id = entry.id ?? `${index + 1}`;
  const { learned, translation, monolingual } = contentKind();
  const back = monolingual ? { typeCard: 'MONO', [`${learned}_def`]: `def ${id}` } : { [translation]: `${translation} ${id}` };
  return { id, category: '100', level: '1', row: 'null', [learned]: `${learned} ${id}`, ...back, ...entry };
}

/** Categories are numbered from 100 and have the name "en 100". */
function category(entry: ContentEntry, index: number): ContentEntry {
  const id = entry.id ?? `${index + 100}`;
  const { translation } = contentKind();
  return { id, priority: index, [`name_${translation}`]: `${translation} ${id}`, ...entry };
}
