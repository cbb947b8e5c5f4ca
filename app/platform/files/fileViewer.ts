import type { FileViewerPlugin } from '@capacitor/file-viewer';
import { phonePlugin, UnavailableError } from '../phonePlugin';
import { checkPath } from './files';
import { nativeUri } from './phoneFiles';

const plugin = phonePlugin<FileViewerPlugin>('FileViewer');

/** Shows documents that the page itself cannot. */
export const fileViewer = {
  /** Whether a frame of the page can show a PDF, which then needs no other app. */
  showsPdfInPage: (): boolean => navigator.pdfViewerEnabled === true,

  isAvailable: plugin.isAvailable,

  /** Hands a kept file to the phone's app for its kind, which the end of its name tells. */
  async open(path: string): Promise<void> {
    if (!plugin.isAvailable()) throw new UnavailableError('The file viewer');
    checkPath(path);
    await plugin.openDocumentFromLocalPath({ path: await nativeUri(path) });
  },
};
