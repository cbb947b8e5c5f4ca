import { clock } from '../../../platform/clock';
import { isNotKept } from '../../../platform/sql/DatabaseError';
import type { SqlDatabase } from '../../../platform/sql/SqlDatabase';
import type { Statement } from '../../../platform/sql/SqlEngine';
import { Logger } from '../../base/Logger';
import { CREATE_PROGRESS_INDEX, columnsOf, createTable, type TableKind, USER_ID_DELIMITER, USER_TABLES } from '../schema';
import { CREATE_SYNC_TABLES, SYNC_TABLES } from '../sync/syncTables';

const userTables = Object.keys(USER_TABLES) as (keyof typeof USER_TABLES)[];

/** Makes the learner's tables as this kind of course needs them, with everything that was ever in them. */
export async function prepareUserTables(database: SqlDatabase, kind: TableKind): Promise<void> {
  await database.batch([
    ...userTables.map((table): Statement => [createTable(table, kind)]),
    [CREATE_PROGRESS_INDEX],
    ...CREATE_SYNC_TABLES,
  ]);
  await addMissingColumns(database, kind);
  await database.keep({ ...USER_TABLES, ...SYNC_TABLES });
  await addMissingSeeds(database);
}

/** Tables of an earlier version, or of a course of another kind, lack some. */
async function addMissingColumns(database: SqlDatabase, kind: TableKind): Promise<void> {
  const present = await readColumns(database);
  const missing = userTables.flatMap((table) =>
    Object.entries(columnsOf(table, kind))
      .filter(([name]) => !present.has(`${table}.${name}`))
      .map(([name, type]): Statement => [`ALTER TABLE ${table} ADD COLUMN ${name} ${type}`]),
  );
  if (missing.length) await database.batch(missing);
}

/** "table.column" for everything that the database has. */
export async function readColumns(database: SqlDatabase): Promise<Set<string>> {
  const { rows } = await database.run(
    "SELECT t.name || '.' || c.name AS name FROM sqlite_master AS t, pragma_table_info(t.name) AS c WHERE t.type = 'table'",
  );
  return new Set(rows.map(({ name }) => `${name}`));
}

async function addMissingSeeds(database: SqlDatabase): Promise<void> {
  try {
    await database.batch(seeds(clock.now()));
  } catch (error) {
    // A browser without room for them: the learner can still study, and each answer tells that it is not kept.
    if (!isNotKept(error)) throw error;
    Logger.warn(`${error}`);
  }
}

/** The rows that every learner starts with. One that is there already stays as it is. */
function seeds(now: number): Statement[] {
  const variables = { lastReviewDate: `${now}`, nbDayRegularity: '0', FirstRunTime: `${now}` };
  const statistics = ['nbCardKnown', 'nbCardReviewed', 'dailyAppTime', 'nbCardMature'];
  return [
    // The ids of the learner's cards count on from this one.
    ['INSERT OR IGNORE INTO user_card (id) VALUES (?)', [USER_ID_DELIMITER]],
    ...Object.entries(variables).map((row): Statement => ['INSERT OR IGNORE INTO variable (name, value) VALUES (?, ?)', row]),
    ...statistics.map(
      (name): Statement => [
        "INSERT INTO stat (date, name, value) SELECT ?, ?, '0' WHERE NOT EXISTS (SELECT 1 FROM stat WHERE name = ?)",
        [now, name, name],
      ],
    ),
  ];
}
