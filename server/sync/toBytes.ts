import type { UnknownCursor } from '../../app/utils/database/sync/wire';
import { serverStore } from '../store/serverStore';
import type { Answer } from './answerSync';
import { findRawRows, placeOf, type RawRow, slices } from './syncedRows';

/**
 * The answer as JSON in UTF-8. What has changed elsewhere is read in slices, so that no other sync waits for all the rows of a large
 * account. A row that changes meanwhile comes once more with the next sync.
 */
export async function toBytes(answer: Answer | UnknownCursor, opening: string): Promise<Buffer<ArrayBuffer>> {
  if ('isCursorUnknown' in answer) return Buffer.from(JSON.stringify(answer));
  const { scope, figures, judged, news } = answer;
  const pieces: Buffer<ArrayBuffer>[] = [];
  const add = (rows: string[]) => pieces.push(Buffer.from(`${pieces.length ? ',' : ''}${rows}`));
  for (const places of slices(news)) {
    const found = await serverStore.transaction((run) => findRawRows(run, scope, places));
    add(places.map((place) => rawJson(found.get(placeOf(place))!, opening)));
  }
  for (const rows of slices(judged)) add(rows.map((row) => JSON.stringify(row)));
  return Buffer.concat([Buffer.from(`${JSON.stringify(figures).slice(0, -1)},"rows":[`), ...pieces, Buffer.from(']}')]);
}

/** An `AnsweredRow`. Its content is JSON already. */
function rawJson({ table, key, content, changed_at, answered_at, answers, opening: sentBy }: RawRow, opening: string): string {
  const version = JSON.stringify({ changedAt: changed_at, answeredAt: answered_at, answers });
  return `{"table":"${table}","key":${JSON.stringify(key)},"row":${content},"version":${version},"isAsSent":${sentBy === opening}}`;
}
