import type { UnknownCursor } from '../../app/utils/database/sync/wire';
import { serverStore } from '../store/serverStore';
import type { Answer } from './answerSync';
import { findRawRows, placeOf, type RawRow, slices } from './syncedRows';

const PIECE_LENGTH = 100_000;

/** The answer as JSON in UTF-8. A short one is a single piece. */
export async function* toPieces(answer: Answer | UnknownCursor, opening: string): AsyncGenerator<Buffer<ArrayBuffer>, void> {
  if ('isCursorUnknown' in answer) return yield Buffer.from(JSON.stringify(answer));
  let [text, separator] = [`${JSON.stringify(answer.figures).slice(0, -1)},"rows":[`, ''];
  for await (const row of rowsOf(answer, opening)) {
    if (text.length > PIECE_LENGTH) {
      yield Buffer.from(text);
      text = '';
    }
    text += separator + row;
    separator = ',';
  }
  yield Buffer.from(`${text}]}`);
}

/**
 * What has changed elsewhere is read in slices, so that neither the process nor another sync has to bear all the rows of a large
 * account at once. A row that changes meanwhile comes once more with the next sync.
 */
async function* rowsOf({ scope, asSent, news }: Answer, opening: string): AsyncGenerator<string> {
  for (const places of slices(news, ({ bytes }) => bytes)) {
    const found = await serverStore.transaction((run) => findRawRows(run, scope, places));
    for (const place of places) {
      const row = found.get(placeOf(place))!;
      yield rawJson(row, place.opening === opening && row.opening === opening);
    }
  }
  for (const row of asSent) yield JSON.stringify(row);
}

/** An `AnsweredRow`. Its content is JSON already. */
function rawJson({ table, key, content, changed_at, answered_at, answers }: RawRow, isAsSent: boolean): string {
  const version = JSON.stringify({ changedAt: changed_at, answeredAt: answered_at, answers });
  return `{"table":"${table}","key":${JSON.stringify(key)},"row":${content},"version":${version},"isAsSent":${isAsSent}}`;
}
