import { promisify } from 'node:util';
import { gzip, gzipSync } from 'node:zlib';
import { type Context, Hono } from 'hono';
import { syncLimits } from '../../app/utils/database/sync/syncLimits';
import { signedIn } from '../accounts/signedIn';
import { GZIP_HEADERS, takesGzip } from '../base/gzipAnswers';
import { limitBody } from '../base/limitBody';
import { Room } from '../base/Room';
import { serverStore } from '../store/serverStore';
import { answerSync } from './answerSync';
import { limitSyncs, type SyncEnv } from './limitSyncs';
import { readRequest } from './readRequest';
import { toBytes } from './toBytes';

/** A longer answer is packed beside the other requests. */
const SHORT_ANSWER_BYTES = 100_000;

/** For the rows of the syncs that are worked on, which no client can hold up. The largest account leaves room for others. */
const work = new Room(1.5 * syncLimits.ACCOUNT_BYTES);

/** Takes the rows that have changed on a device, and answers those that have changed elsewhere. */
export const sync = new Hono<SyncEnv>().post('/appsync', signedIn, limitSyncs, limitBody(syncLimits.REQUEST_BYTES), async (c) => {
  const { account } = c.var;
  const body = await c.req.text().catch(() => '');
  const answer = async () => {
    const request = readRequest(parse(body));
    const begun = await serverStore.transaction((run) => answerSync(run, account, request));
    return packedJson(c, await toBytes(begun, request.opening));
  };
  return work.use(body.length + account.synced_bytes, answer, { isFair: true });
});

function parse(body: string): unknown {
  try {
    return JSON.parse(body);
  } catch {
    return null;
  }
}

/** Packed here, in one go: the stream that packs all other answers costs more than a short sync's SQL. */
async function packedJson(c: Context, answer: Buffer<ArrayBuffer>): Promise<Response> {
  const isPacked = takesGzip(c);
  const packed = answer.length < SHORT_ANSWER_BYTES ? gzipSync : promisify(gzip);
  const body = isPacked ? await packed(answer) : answer;
  const headers = { 'Content-Type': 'application/json', 'Content-Length': `${body.length}`, ...(isPacked && GZIP_HEADERS) };
  return c.body(body as typeof answer, 200, headers);
}
