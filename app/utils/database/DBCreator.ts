import { contentFileName, readRemoteExport, readUpdatedContent } from './build/contentFiles';
import type { Content } from './build/contentStatements';
import { inTurn } from './build/inTurn';
import { keepUpdate, readLatestContent } from './build/latestContent';
import { DBImporter } from './DBImporter';
import { DBSQL } from './DBSQL';

/** Loads the active course into its open database anew. The promises reject when it fails, and the old content stays. */
export const DBCreator = {
  /** With the content that the device has, in the language that the interface has now. */
  updateOrPopulateDB: (): Promise<void> => inTurn(async () => void (await DBImporter.importContent(DBSQL, readLatestContent))),

  /** With the content server's latest export. */
  loadLatestContent: (): Promise<void> => inTurn(() => update(readRemoteExport)),

  /** With the content that was published after the build. */
  getUpdatedContentFromS3: (): Promise<void> => inTurn(() => update(readUpdatedContent)),
};

async function update(read: () => Promise<Content>): Promise<void> {
  const name = contentFileName();
  await keepUpdate(name, await DBImporter.importContent(DBSQL, read));
}
