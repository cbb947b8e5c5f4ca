import { randomUUID } from 'node:crypto';
import { generateKeyPair } from 'jose';
import { beforeEach, expect, it, vi } from 'vitest';
import { startProviders } from '../../test/startProviders';
import { markVerified } from '../accounts/accounts';
import { testAccount } from '../accounts/testAccount';
import { get, logIn, post } from '../base/testRequests';
import { serverStore } from '../store/serverStore';
import { useTestStore } from '../store/testStore';

useTestStore();

let providers: Awaited<ReturnType<typeof startProviders>>;
let user: string;
let email: string;

beforeEach(async () => {
  providers = await startProviders();
  for (const [name, value] of Object.entries(providers.settings)) vi.stubEnv(name, value);
  user = randomUUID();
  email = `${user}@school.example`;
});

async function exchange(fields: Record<string, string>, claimed = email) {
  const answer = await post(`/account/setupThirdPartyAccount?email=${encodeURIComponent(claimed)}`, fields);
  return { status: answer.status, ...(await answer.json()) };
}

const apple = async (claims = {}, key?: CryptoKey) => ({
  type: 'apple',
  token: user,
  identityToken: await providers.appleToken({ sub: user, email, ...claims }, key),
});
const facebook = async (more = {}) => ({ type: 'facebook', token: providers.facebookToken({ user_id: user, email, ...more }) });

it.each([apple, facebook])('makes an account, and finds it again by the user alone (%#)', async (proof) => {
  const first = await exchange(await proof({ email: email.toUpperCase() }));
  expect(first).toEqual({ status: 200, result: 'OK', newAccount: 'true', email, generatedPassword: expect.stringMatching(/^token:/) });
  const second = await exchange(await proof({ email: undefined }), 'placeholder@school.example');
  expect(second).toMatchObject({ newAccount: 'false', email });
  expect(second.generatedPassword).not.toBe(first.generatedPassword);
  expect([await logIn(email, first.generatedPassword), await logIn(email, second.generatedPassword)]).toEqual([200, 200]);
});

it.each<[string, () => Promise<Record<string, string>>, string?]>([
  ['a wrong signature', async () => apple({}, (await generateKeyPair('RS256')).privateKey)],
  ['another issuer', () => apple({ iss: 'https://evil.example' })],
  ['another audience', () => apple({ aud: 'another.app' })],
  ['another subject', () => apple({ sub: 'someone' })],
  ['an expired token', () => apple({ exp: Date.now() / 1000 - 1 })],
  ['a token that never expires', () => apple({ exp: undefined })],
  ['an address that nobody vouches for', () => apple({ email_verified: 'false' })],
  ['what is no token', async () => ({ type: 'apple', token: user, identityToken: 'x.y.z' })],
  ['Apple without its setting', apple, 'APPLE_CLIENT_ID'],
  ["another app's token", () => facebook({ app_id: '999' })],
  ['a token that is no longer valid', () => facebook({ is_valid: false })],
  ['a profile without an address', () => facebook({ email: undefined })],
  ['Facebook without its setting', facebook, 'FACEBOOK_APP_ID'],
])('refuses %s', async (_, proof, missing) => {
  if (missing) vi.stubEnv(missing, '');
  expect((await exchange(await proof())).status).toBe(401);
  expect(await (await get('/account/accountExists', { account: email })).text()).toBe('NO');
});

it('tells a provider that does not answer from a token that fails', async () => {
  for (const name of ['APPLE_KEYS_URL', 'FACEBOOK_GRAPH_URL']) vi.stubEnv(name, `${providers.settings.FACEBOOK_GRAPH_URL}/gone`);
  expect([(await exchange(await apple())).status, (await exchange(await facebook())).status]).toEqual([502, 502]);
});

it("opens nothing of a stranger's whose address is in the query", async () => {
  const stranger = await testAccount('secret');
  const answer = await exchange(await apple(), stranger.email);
  expect(answer.email).toBe(email);
  expect([await logIn(stranger.email, answer.generatedPassword), await logIn(stranger.email, 'secret')]).toEqual([401, 200]);
});

it.each([
  ['verified', 200],
  ['never verified', 401],
])('answers the old credentials of an account that %s its address with %i', async (state, status) => {
  const account = await testAccount('secret');
  if (state === 'verified') await serverStore.transaction((run) => markVerified(run, account.uid));
  const { newAccount, generatedPassword } = await exchange(await apple({ email: account.email }));
  expect([newAccount, await logIn(account.email, generatedPassword)]).toEqual(['false', 200]);
  expect([await logIn(account.email, 'secret'), await logIn(account.email, account.secret)]).toEqual([status, status]);
});
