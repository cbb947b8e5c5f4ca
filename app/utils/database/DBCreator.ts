import { Localization } from '../localization/Localization';
import { DBImporter } from './DBImporter';
import { DBSQL } from './DBSQL';
import { contentFileName, readRemoteExport, readShippedContent, readUpdatedContent } from './opening/contentFiles';
import type { Content } from './opening/contentStatements';
import { shareExportDate } from './opening/exportDate';
import { inTurn } from './opening/inTurn';
import { keepUpdate, readLatestContent } from './opening/latestContent';

type Read = () => Promise<Content>;

/** Loads the active course into its open database anew. The promises reject when it fails, and the old content stays. */
export const DBCreator = {
  /** With the content that the device has, in the language that the interface has now. */
  updateOrPopulateDB: (): Promise<void> => inTurn(() => reload(readLatestContent)),

  /** The same, or with the file in the app's package, even if an update has been fetched since. */
  softReloadContent: (fromShipped: boolean): Promise<void> => inTurn(() => reload(fromShipped ? readShippedContent : readLatestContent)),

  /** With the content server's latest export. */
  loadLatestContent: (): Promise<void> => inTurn(() => reload(readRemoteExport, { isUpdate: true })),

  /** With the content that was published for it after the build, at the time that its marker gives. */
  getUpdatedContentFromS3: (markerMs = 0, course = Localization.getAppVersion()): Promise<void> =>
    inTurn(() => reload(() => readUpdatedContent(course, markerMs), { isUpdate: true })),
};

async function reload(read: Read, { isUpdate = false } = {}): Promise<void> {
  const [name, course] = [contentFileName(), Localization.getGeneralAppVersion()];
  const content = await DBImporter.importContent(DBSQL, read);
  if (isUpdate) await keepUpdate(name, { content });
  // The course is loaded all the same, and the next start tells the date again.
  await shareExportDate(course).catch(() => {});
}
