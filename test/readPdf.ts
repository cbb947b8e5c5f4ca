import { extractText } from 'unpdf';

/** The text of each page. */
export const readPdf = async (pdf: ArrayBuffer | Uint8Array | string): Promise<string[]> =>
  (await extractText(new Uint8Array(pdf as ArrayBuffer))).text;
