import { gzipSync } from 'node:zlib';
import { type Context, Hono } from 'hono';
import { signedIn } from '../accounts/signedIn';
import { GZIP_HEADERS, takesGzip } from '../base/gzipAnswers';
import { limitBody } from '../base/limitBody';
import { serverStore } from '../store/serverStore';
import { answerSync } from './answerSync';
import { readRequest } from './readRequest';

const MAX_BODY_BYTES = 20 * 1024 * 1024;

/** Takes the rows that have changed on a device, and answers those that have changed elsewhere. */
export const sync = new Hono().post('/appsync', signedIn, limitBody(MAX_BODY_BYTES), async (c) => {
  const request = readRequest(await c.req.json().catch(() => null));
  return packedJson(c, await serverStore.transaction((run) => answerSync(run, c.var.account, request)));
});

/** Packed here, in one go: the stream that packs all other answers costs more than a short sync's SQL. */
function packedJson(c: Context, answer: object): Response {
  if (!takesGzip(c)) return c.json(answer);
  return c.body(gzipSync(JSON.stringify(answer)), 200, { 'Content-Type': 'application/json', ...GZIP_HEADERS });
}
