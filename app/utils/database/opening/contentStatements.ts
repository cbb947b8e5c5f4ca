import type { Statement } from '../../../platform/sql/SqlEngine';
import { CREATE_CATEGORY_VIEW, CREATE_CONTENT_INDEXES, columnsOf, createTable, DROP_CONTENT } from '../schema';
import type { ContentKind } from './contentKind';
import { type ContentEntry, rowMaker } from './contentRows';
import { copyUserCards, hasUserCards, LINK_PROGRESS } from './userCards';

export type Content = { cards: ContentEntry[]; categories: ContentEntry[]; export_date?: string };

/** Replaces the course in the database. Run them in one transaction: what was there stays when one of them fails. */
export const contentStatements = ({ cards, categories }: Content, kind: ContentKind): Statement[] => [
  ...DROP_CONTENT.map(plain),
  [createTable('category', kind)],
  [createTable('card', kind)],
  // Of two categories with the same id the first stays, of two cards the last.
  ...inserts('INSERT OR IGNORE', 'category', categories, kind),
  ...inserts('INSERT OR REPLACE', 'card', cards, kind),
  ...CREATE_CONTENT_INDEXES.map(plain),
  [CREATE_CATEGORY_VIEW],
  ...(hasUserCards(kind) ? [plain(copyUserCards(kind))] : []),
  [LINK_PROGRESS],
];

const plain = (sql: string): Statement => [sql];

function inserts(verb: string, table: 'card' | 'category', entries: ContentEntry[], kind: ContentKind): Statement[] {
  const names = Object.keys(columnsOf(table, kind));
  // One text for all rows, so that the engine prepares it once.
  const sql = `${verb} INTO ${table} (${names}) VALUES (${names.map(() => '?')})`;
  const values = rowMaker(table, kind);
  return entries.map((entry) => [sql, values(entry)]);
}
