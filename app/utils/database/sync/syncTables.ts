import type { Statement } from '../../../platform/sql/SqlEngine';

/** What the sync knows lies beside the learner's tables, and is kept with them. Each table with its key. */
export const SYNC_TABLES = { sync_note: 'id', sync_state: 'name' } as const;

export const CREATE_SYNC_TABLES: Statement[] = [
  // One note for each row that was sent or received: see `Note`.
  ['CREATE TABLE IF NOT EXISTS sync_note (id TEXT PRIMARY KEY, row_id, key TEXT, version TEXT, mark INTEGER, is_foreign INTEGER)'],
  ['CREATE INDEX IF NOT EXISTS index_sync_key ON sync_note (key)'],
  ['CREATE TABLE IF NOT EXISTS sync_state (name TEXT PRIMARY KEY, value TEXT)'],
];

/** The rows of `stat` that this database has made. */
export const SQL_OWN_STAT = "NOT EXISTS (SELECT 1 FROM sync_note WHERE sync_note.id = 'stat/' || stat.id AND is_foreign)";
