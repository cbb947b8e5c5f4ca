import { createMiddleware } from 'hono/factory';
import { checkCredentials, type SignedIn } from './checkCredentials';

/** Lets a request pass whose Basic header is right, with `c.var.account`. It reads nothing of the body. */
export const signedIn = createMiddleware<{ Variables: { account: SignedIn } }>(async (c, next) => {
  const [, encoded = ''] = /^Basic +(\S+)$/i.exec(c.req.header('Authorization') ?? '') ?? [];
  const [address = '', ...credential] = Buffer.from(encoded, 'base64').toString('utf8').split(':');
  c.set('account', await checkCredentials(c, address, credential.join(':')));
  await next();
});
