/*
 * Opens nothing, but fails for a path that has no entry on the simulated disk.
 */
import type { FileViewerPlugin } from '@capacitor/file-viewer';
import { disk } from './parts/disk';

export default {
  async openDocumentFromLocalPath({ path }) {
    if (!(await disk.get(path))) throw new Error('The file does not exist.');
  },
} satisfies Partial<FileViewerPlugin>;
