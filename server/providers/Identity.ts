import { HTTPException } from 'hono/http-exception';

/** Whom a provider has recognised, with the address only if it vouches for one. */
export type Identity = { provider: 'apple' | 'facebook'; userId: string; address?: string };

export const PROVIDER_TIMEOUT_MS = 10_000;

export const refusedToken = () => new HTTPException(401, { res: Response.json({ result: 'ERROR_TOKEN_REFUSED' }) });

/** The error itself is not logged: it may hold the token. */
export function silentProvider(provider: Identity['provider']): HTTPException {
  console.error(`A sign-in could not be checked with the provider "${provider}".`);
  return new HTTPException(502, { res: Response.json({ result: 'ERROR_PROVIDER_UNAVAILABLE' }) });
}
