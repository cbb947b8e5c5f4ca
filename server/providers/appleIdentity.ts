import { createRemoteJWKSet, errors, type JWTVerifyGetKey, jwtVerify } from 'jose';
import { clock } from '../../app/platform/clock';
import { readAddress } from '../base/form';
import { type Identity, PROVIDER_TIMEOUT_MS, refusedToken, silentProvider } from './Identity';

const ISSUER = 'https://appleid.apple.com';

/** By their address. A set keeps the keys that it has fetched. */
const keySets = new Map<string, JWTVerifyGetKey>();

function appleKeys(): JWTVerifyGetKey {
  const url = process.env.APPLE_KEYS_URL || `${ISSUER}/auth/keys`;
  if (!keySets.has(url)) keySets.set(url, createRemoteJWKSet(new URL(url), { timeoutDuration: PROVIDER_TIMEOUT_MS }));
  return keySets.get(url)!;
}

/** Fetching the keys fails with the network's own error, a time-out, or the most general of the library's errors. */
const isAboutKeys = (error: unknown) =>
  !(error instanceof errors.JOSEError) ||
  [errors.JOSEError, errors.JWKSTimeout, errors.JWKSInvalid].some(({ code }) => code === error.code);

export async function appleIdentity(userId: string, identityToken: string): Promise<Identity> {
  const audience = process.env.APPLE_CLIENT_ID;
  if (!audience) throw refusedToken();
  const rules = { issuer: ISSUER, audience, subject: userId, algorithms: ['RS256'], requiredClaims: ['exp'] };
  const { payload } = await jwtVerify(identityToken, appleKeys(), { ...rules, currentDate: new Date(clock.now()) }).catch((error) => {
    throw isAboutKeys(error) ? silentProvider('apple') : refusedToken();
  });
  // Apple writes it as a boolean or as a text.
  const isVouchedFor = `${payload.email_verified}` === 'true';
  return { provider: 'apple', userId, address: isVouchedFor ? readAddress(payload.email) : undefined };
}
