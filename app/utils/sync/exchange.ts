import { clock } from '../../platform/clock';
import { random } from '../../platform/random';
import type { SqlDatabase } from '../../platform/sql/SqlDatabase';
import { type Outgoing, readOutgoing } from '../database/sync/readOutgoing';
import { noteUnanswered } from '../database/sync/syncState';
import type { UserTable, WireAnswer } from '../database/sync/wire';
import { type Changes, writeAnswer } from '../database/sync/writeAnswer';
import { postInParts, UnknownCursorFailure } from './postInParts';
import { RequestFailure } from './postRows';
import { noteSync } from './sendRest';
import type { SyncRequest, SyncResult, SyncSetup } from './TableSync';

/** `lastSync` is what the next one waits for: an older answer must not be written over a newer one. */
type Opening = { id: string; lastSync: Promise<unknown> };

const openings = new WeakMap<SqlDatabase, Opening>();

/** One sync. A request that fails is a result; the promise rejects when the database fails. */
export function exchange(setup: SyncSetup, request: SyncRequest): Promise<SyncResult> {
  const opening = openings.get(setup.database) ?? { id: random.uuid(), lastSync: Promise.resolve() };
  const result = opening.lastSync.then(() => sync(setup, request, opening.id)).catch(asResult);
  openings.set(setup.database, { ...opening, lastSync: result.catch(() => {}) });
  return result;
}

async function sync(setup: SyncSetup, request: SyncRequest, opening: string): Promise<SyncResult> {
  try {
    return await send(setup, request, opening);
  } catch (error) {
    if (!(error instanceof UnknownCursorFailure)) throw error;
    return send(setup, request, opening, { dropCursor: true });
  }
}

/** `dropCursor` sends every row. */
async function send(setup: SyncSetup, request: SyncRequest, opening: string, { dropCursor = false } = {}): Promise<SyncResult> {
  const { database, syncInfo } = setup;
  const tables = setup.tables.map(({ tableName }) => tableName as UserTable);
  const address = (request.credentials?.email ?? syncInfo.userEmail).toLowerCase();
  const outgoing = await database.transaction(async (run) => {
    const read = await readOutgoing(run, tables, address, { dropCursor });
    if (read.rows.some(({ mark }) => mark !== null)) await noteUnanswered(run, read.state, { opening, mark: read.lastMark });
    return read;
  });
  const { rows, counts, cursor, state } = outgoing;
  const earlier = state.unanswered.filter((one) => one.opening !== opening);
  const info = Object.assign(syncInfo, counts);
  if (request.saveBandwidth && hasNothingToSay(outgoing))
    return { syncOK: true, codeStr: 'nothingToSend', status: 0, message: '', nbUpdated: 0 };
  const message = { info, course: info.course, cursor, marker: state.marker, opening, earlier, rows };
  const answer = await postInParts(setup, request, message);
  const description = { info, course: info.course, opening, serverAhead: answer.now - clock.now() };
  const changes = await database.transaction(async (run) => {
    request.onWrite?.();
    noteSync({ setup, sender: request, description, read: (run) => readOutgoing(run, tables, address) });
    return writeAnswer(run, outgoing, answer);
  });
  return success(answer, changes);
}

const hasNothingToSay = ({ rows, cursor, state }: Outgoing) => !rows.length && cursor !== null && state.marker === null;

/** The record is logged and handed on, so the token stays out of it. */
function success({ token: _token, rows: _rows, cursor: _cursor, now: _now, ...figures }: WireAnswer, changes: Changes): SyncResult {
  const counts = [...Object.values(changes.data).map(({ length }) => length), ...Object.values(changes.deleted)];
  const nbUpdated = counts.reduce((sum, count) => sum + count, 0);
  return { syncOK: true, codeStr: 'syncOk', status: 200, message: '', nbUpdated, serverAnswer: { ...figures, ...changes } };
}

function asResult(error: unknown): SyncResult {
  if (!(error instanceof RequestFailure)) throw error;
  return { syncOK: false, codeStr: error.code, status: error.status, message: error.message, nbUpdated: 0 };
}
