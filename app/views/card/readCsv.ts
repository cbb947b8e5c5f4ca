export type Pair = { original: string; translation: string };

const MAX_PARSING_FILE_SIZE_BYTES = 200_000;
const CSV_TYPES = ['text/csv', 'application/vnd.ms-excel'];
const BINARY_TYPE = /^(audio\/|image\/|application\/(octet-stream|pdf|zip|x-msdownload)$)/;

/** The cards of a file. None when it is no list of cards. */
export async function readCsv(file: File): Promise<Pair[]> {
  if (BINARY_TYPE.test(file.type) || (file.size > MAX_PARSING_FILE_SIZE_BYTES && !CSV_TYPES.includes(file.type))) return [];
  return parseCsv(decode(await file.arrayBuffer()));
}

/** By their first two bytes. */
const BYTE_ORDER_MARKS: Record<string, string> = { '239,187': 'utf-8', '255,254': 'utf-16le', '254,255': 'utf-16be' };

/** Spreadsheets write UTF-16 with a mark, UTF-8 with or without one, or the old code page of Windows. */
function decode(bytes: ArrayBuffer): string {
  const marked = BYTE_ORDER_MARKS[`${new Uint8Array(bytes.slice(0, 2))}`];
  try {
    return new TextDecoder(marked, { fatal: !marked }).decode(bytes);
  } catch {
    return new TextDecoder('windows-1252').decode(bytes);
  }
}

/** One card a line. Each line is read by itself, so that a stray quote costs one card and not the rest of the file. */
function parseCsv(text: string): Pair[] {
  const lineEnd = ['\r\n', '\n', '\r'].find((end) => text.includes(end));
  if (!lineEnd) return [];
  const lines = text.trim().split(lineEnd);
  const separator = chooseSeparator(lines);
  if (!separator) return [];
  return lines.flatMap((line) => {
    const [original = '', translation = ''] = splitLine(line, separator);
    // Spreadsheets write their empty rows too.
    return original.trim() || translation.trim() ? { original, translation } : [];
  });
}

const occurrences = (line: string, sign: string): number => line.split(sign).length - 1;
const separatorsIn = (line: string): string[] => [';', ','].filter((sign) => line.includes(sign));

/** Above zero when the line has more semicolons than commas. A sign in a text tends to come again in its translation: two count as one. */
const moreSemicolons = (line: string): number => Math.ceil(occurrences(line, ';') / 2) - Math.ceil(occurrences(line, ',') / 2);

/** Where both signs occur in both lines, the rarer one parts the fields and the other belongs to the texts. */
function chooseSeparator([first = '', second = '']: string[]): string | undefined {
  const [inFirst, inSecond] = [separatorsIn(first), separatorsIn(second)];
  if (inFirst.length < 2) return inFirst[0];
  if (inSecond.length === 1) return inSecond[0];
  return (moreSemicolons(first) || moreSemicolons(second)) > 0 ? ',' : ';';
}

/** Two fields, or none for a line that is skipped. */
function splitLine(line: string, separator: string): string[] {
  const pieces = line.split(separator);
  if (pieces.length === 2) return pieces.map((piece) => piece.replaceAll('"', ''));
  const [before = '', quoted = '', after = '', secondQuoted = ''] = line.split('"');
  const quotes = occurrences(line, '"');
  if (quotes === 4) return [quoted, secondQuoted];
  if (quotes !== 2) return [];
  return before ? [before.slice(0, -1), quoted] : [quoted, after.slice(1)];
}
