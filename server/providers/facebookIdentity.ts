import { createHmac } from 'node:crypto';
import { readAddress } from '../base/form';
import { type Identity, PROVIDER_TIMEOUT_MS, refusedToken, silentProvider } from './Identity';

type Inspection = { data?: { is_valid?: boolean; app_id?: string; user_id?: string } };

/** Any app's token gives a profile, so the provider is first asked whom this one was made for. */
export async function facebookIdentity(token: string): Promise<Identity> {
  const { FACEBOOK_APP_ID: appId, FACEBOOK_APP_SECRET: secret } = process.env;
  if (!appId || !secret) throw refusedToken();
  const { data } = await ask<Inspection>('debug_token', { input_token: token, access_token: `${appId}|${secret}` });
  if (data?.is_valid !== true || data.app_id !== appId || !data.user_id) throw refusedToken();
  const proof = createHmac('sha256', secret).update(token).digest('hex');
  const { email } = await ask<{ email?: string }>('me', { fields: 'email', access_token: token, appsecret_proof: proof });
  return { provider: 'facebook', userId: data.user_id, address: readAddress(email) };
}

async function ask<Answer>(path: string, query: Record<string, string>): Promise<Answer> {
  const url = `${process.env.FACEBOOK_GRAPH_URL || 'https://graph.facebook.com'}/${path}?${new URLSearchParams(query)}`;
  const response = await fetch(url, { signal: AbortSignal.timeout(PROVIDER_TIMEOUT_MS) }).catch(() => undefined);
  const answer = await response?.json().catch(() => undefined);
  if (!response || !answer || response.status >= 500) throw silentProvider('facebook');
  if (!response.ok) throw refusedToken();
  return answer;
}
