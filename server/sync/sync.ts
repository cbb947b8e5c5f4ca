import { Hono } from 'hono';
import { bodyLimit } from 'hono/body-limit';
import { signedIn } from '../accounts/signedIn';
import { serverStore } from '../store/serverStore';
import { answerSync } from './answerSync';
import { readRequest } from './readRequest';

const MAX_BODY_BYTES = 20 * 1024 * 1024;

/** Takes the rows that have changed on a device, and answers those that have changed elsewhere. */
export const sync = new Hono().post('/appsync', signedIn, bodyLimit({ maxSize: MAX_BODY_BYTES }), async (c) => {
  const request = readRequest(await c.req.json().catch(() => null));
  return c.json(await serverStore.transaction((run) => answerSync(run, c.var.account, request)));
});
