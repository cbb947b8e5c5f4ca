import { afterEach, expect, it, vi } from 'vitest';
import { mailsTo } from '../../test/mailbox';
import { testAccount } from '../accounts/testAccount';
import { app } from '../app';
import { get, logIn, post } from '../base/testRequests';
import { folders } from '../folders';
import { serverStore } from '../store/serverStore';
import { useTestStore } from '../store/testStore';
import type { Purpose } from './linkTokens';

useTestStore();
afterEach(() => void vi.useRealTimers());

const requests = { reset: 'requestResetPassword', verify: 'sendEmailVerification' };
const linksTo = async (address: string) => (await mailsTo(folders.data, address)).map(({ link }) => link);

async function askFor(purpose: Purpose, account: string): Promise<string> {
  const earlier = await linksTo(account);
  await post(`/account/${requests[purpose]}`, { account });
  return new URL((await linksTo(account)).find((link) => !earlier.includes(link))!).searchParams.get('token')!;
}

const opens = async (purpose: Purpose, token: string) => (await get(`/account/${purpose}`, { token })).status;
const presses = async (purpose: Purpose, token: string, password = 'brand new') =>
  (await post(`/account/${purpose}`, { token, password })).status;
const isVerified = async (account: string) => (await (await get('/account/isEmailVerified', { account })).json()).result;

it('confirms an address by the button of the page, once, and leaves the password alone', async () => {
  const { email } = await testAccount('secret');
  const token = await askFor('verify', email);
  expect(JSON.stringify(await serverStore.transaction((run) => run('SELECT * FROM links')))).not.toContain(token);
  expect([await opens('verify', token), await isVerified(email)]).toEqual([200, 'NO']);
  expect(await presses('reset', token)).toBe(410);
  expect([await presses('verify', token), await isVerified(email), await logIn(email, 'secret')]).toEqual([200, 'YES', 200]);
  expect(await presses('verify', token)).toBe(410);
});

it('ends with a reset the old password, the tokens, the other links and the count of wrong passwords', async () => {
  const { email, secret } = await testAccount('secret');
  const [other, token] = [await askFor('reset', email), await askFor('reset', email)];
  await Promise.all(Array.from({ length: 10 }, () => logIn(email, 'guess')));
  expect([await presses('reset', token, 'abc'), await presses('reset', token, 'token:abc')]).toEqual([422, 422]);
  expect((await Promise.all([presses('reset', token), presses('reset', token)])).sort()).toEqual([200, 410]);
  expect([await logIn(email, 'brand new'), await logIn(email, 'secret'), await logIn(email, secret)]).toEqual([200, 401, 401]);
  expect([await opens('reset', other), await isVerified(email)]).toEqual([410, 'YES']);
});

it('refuses a dead link before the password is hashed, for which only a few hundred could wait', async () => {
  expect(new Set(await Promise.all(Array.from({ length: 400 }, () => presses('reset', 'dead'))))).toEqual(new Set([410]));
});

it.each([
  ['reset', 60],
  ['verify', 24 * 60],
] as const)('lets a link to %s last %i minutes', async (purpose, minutes) => {
  const token = await askFor(purpose, (await testAccount()).email);
  vi.setSystemTime(Date.now() + (minutes - 1) * 60_000);
  expect(await opens(purpose, token)).toBe(200);
  vi.setSystemTime(Date.now() + 60_000);
  expect([await opens(purpose, token), await presses(purpose, token)]).toEqual([410, 410]);
});

it('begins a link with the setting and not with the host of the request, and escapes the address on its page', async () => {
  vi.stubEnv('PUBLIC_URL', 'https://learn.example/');
  const account = "o'neil&co@school.example";
  await post('/account/createAccount', { account, password: 'secret' });
  const request = { method: 'POST', headers: { Host: 'evil.example' }, body: new URLSearchParams({ account }) };
  await app.request('http://evil.example/account/requestResetPassword', request);
  const [link] = await linksTo(account);
  expect(link).toMatch(/^https:\/\/learn\.example\/account\/reset\?/);
  expect(await (await app.request(link!)).text()).toContain('o&#39;neil&amp;co@');
});
