/*
 * Runs a local web server that answers the key, token and profile requests of a sign-in with Apple
 * or Facebook. An Apple token is signed with a private key whose public half is served at
 * `/auth/keys`; a Facebook token is just a key into a map that the other two routes look up. Keys,
 * secret and map belong to one call, which has to come from inside a running test, since the
 * server is closed when that test finishes.
 */
import { randomUUID } from 'node:crypto';
import type { AddressInfo } from 'node:net';
import { type ServerType, serve } from '@hono/node-server';
import { Hono } from 'hono';
import { exportJWK, generateKeyPair, type JWTPayload, SignJWT } from 'jose';
import { onTestFinished } from 'vitest';

const APPLE_CLIENT_ID = 'example.kavatrilo';
const FACEBOOK_APP_ID = '1234';

type FacebookUser = { user_id: string; email?: string; app_id?: string; is_valid?: boolean };

/** A stand-in for Apple and Facebook, with keys made for this test. A server that gets its `settings` believes its tokens. */
export async function startProviders() {
  const keys = await generateKeyPair('RS256');
  const secret = randomUUID();
  const facebookUsers = new Map<string | undefined, FacebookUser>();

  const site = new Hono()
    .get('/auth/keys', async (c) => c.json({ keys: [{ ...(await exportJWK(keys.publicKey)), kid: 'run', alg: 'RS256' }] }))
    .get('/debug_token', (c) => {
      const { email, ...data } = facebookUsers.get(c.req.query('input_token')) ?? { is_valid: false };
      // An unknown token is reported as `is_valid: false` and not as an error; the 400 is for a
      // caller without the right app id and secret.
      return c.req.query('access_token') === `${FACEBOOK_APP_ID}|${secret}` ? c.json({ data }) : c.json({ error: {} }, 400);
    })
    .get('/me', (c) => {
      const user = facebookUsers.get(c.req.query('access_token'));
      return user ? c.json({ id: user.user_id, email: user.email }) : c.json({ error: {} }, 400);
    });
  const server = await new Promise<ServerType>((resolve) => {
    const started = serve({ fetch: site.fetch, port: 0, hostname: '127.0.0.1', overrideGlobalObjects: false }, () => resolve(started));
  });
  onTestFinished(() => void server.close());
  const address = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;

  return {
    settings: {
      APPLE_CLIENT_ID,
      APPLE_KEYS_URL: `${address}/auth/keys`,
      FACEBOOK_APP_ID,
      FACEBOOK_APP_SECRET: secret,
      FACEBOOK_GRAPH_URL: address,
    },

    /** An identity token for the user `sub`, mostly with an `email`. Other claims replace the right ones. */
    appleToken(claims: JWTPayload, key = keys.privateKey): Promise<string> {
      const right = { iss: 'https://appleid.apple.com', aud: APPLE_CLIENT_ID, exp: Date.now() / 1000 + 600, email_verified: 'true' };
      // `claims` are spread last and so win. With another `key` the header still says `run`, so
      // the signature does not match the published key.
      return new SignJWT({ ...right, ...claims }).setProtectedHeader({ alg: 'RS256', kid: 'run' }).sign(key);
    },

    facebookToken(user: FacebookUser, token: string = randomUUID()): string {
      facebookUsers.set(token, { app_id: FACEBOOK_APP_ID, is_valid: true, ...user });
      return token;
    },
  };
}
