import { PassThrough } from 'node:stream';
import { pipeline } from 'node:stream/promises';
import { createGzip, gzipSync } from 'node:zlib';
import type { HttpBindings } from '@hono/node-server';
import { type Context, Hono } from 'hono';
import { syncLimits } from '../../app/utils/database/sync/syncLimits';
import type { SignedIn } from '../accounts/checkCredentials';
import { signedIn } from '../accounts/signedIn';
import { GZIP_HEADERS, takesGzip } from '../base/gzipAnswers';
import { Pile } from '../base/Pile';
import { Room } from '../base/Room';
import { serverStore } from '../store/serverStore';
import { answerSync } from './answerSync';
import { parseShallow } from './parseShallow';
import { readBody } from './readBody';
import { readRequest } from './readRequest';
import { toPieces } from './toPieces';

type SyncEnv = { Bindings: Partial<HttpBindings>; Variables: { account: SignedIn } };

/** So many times its text a request can take in memory. */
const PARSED = 20;
/** For the rows of the syncs that are worked on, which no client can hold up. The largest account leaves room for others. */
const work = new Room(1.5 * syncLimits.ACCOUNT_BYTES);

/** Takes the rows that have changed on a device, and answers those that have changed elsewhere. */
export const sync = new Hono<SyncEnv>().post('/appsync', signedIn, async (c) => {
  const { account } = c.var;
  const pile = new Pile(account.uid, c.env?.outgoing);
  await readBody(c, pile);
  const answer = async () => {
    const request = readRequest(parseShallow(pile.takeAll()));
    const begun = await serverStore.transaction((run) => answerSync(run, account, request));
    return send(c, toPieces(begun, request.opening), pile);
  };
  const size = PARSED * pile.length + account.synced_bytes;
  // The app sends so much in several requests.
  const isLong = pile.length > syncLimits.ROW_BYTES;
  return work.use({ owner: account.uid, size, request: pile, isLong }, answer);
});

async function send(c: Context, pieces: AsyncGenerator<Buffer<ArrayBuffer>, void>, pile: Pile): Promise<Response> {
  const isPacked = takesGzip(c);
  const headers = (length: number) => ({
    'Content-Type': 'application/json',
    'Content-Length': `${length}`,
    ...(isPacked && GZIP_HEADERS),
  });
  const [first, second] = [await pieces.next(), await pieces.next()];
  if (second.done) {
    // In one go: a stream costs more than a short sync's SQL.
    const body = isPacked ? gzipSync(first.value!) : first.value!;
    return c.body(body, 200, headers(body.length));
  }
  const way = isPacked ? createGzip() : new PassThrough();
  for (const { value } of [first, second]) way.write(value);
  await pipeline(pieces, way, async (sent: AsyncIterable<Buffer>) => {
    for await (const piece of sent) pile.add(piece);
  });
  return c.newResponse(pile.stream(), 200, headers(pile.length));
}
