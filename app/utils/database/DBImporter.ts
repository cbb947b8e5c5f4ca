import type { SqlDatabase } from '../../platform/sql/SqlDatabase';
import { DBSQL } from './DBSQL';
import { contentKind } from './opening/contentKind';
import { type Content, contentStatements } from './opening/contentStatements';
import { rememberExportDate } from './opening/exportDate';
import { offeredContent, rememberLoadedContent } from './opening/loadedContent';
import { copyUserCards, hasUserCards, LINK_PROGRESS } from './opening/userCards';

/** Turns a content file into the course of a database. */
export const DBImporter = {
  /**
   * Reads the content of the active course first, then replaces the old one. When either fails, the old content stays,
   * and so does what the device remembers of it.
   */
  async importContent(database: Pick<SqlDatabase, 'batch'>, read: () => Promise<Content>): Promise<Content> {
    // As they are now: course and language may change while the file is under way.
    const [kind, offered] = [contentKind(), offeredContent()];
    const content = await read();
    await database.batch(contentStatements(content, kind));
    rememberLoadedContent(offered);
    if (content.export_date) rememberExportDate(offered.course, content.export_date);
    return content;
  },

  /** Call it when rows of `user_card` came from elsewhere, and `relinkZorvContent` after it. */
  async importUserCards(): Promise<void> {
    if (hasUserCards(contentKind())) await DBSQL.run(copyUserCards(contentKind()));
  },

  /** Call it when rows of `card_stat` came from elsewhere. */
  relinkZorvContent: (): Promise<void> => DBSQL.batch([[LINK_PROGRESS]]),
};
