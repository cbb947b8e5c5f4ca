import { createHmac } from 'node:crypto';
import { afterEach, expect, it, vi } from 'vitest';
import { mailsTo, mailTo } from '../../test/mailbox';
import { get, logIn, post } from '../base/testRequests';
import { folders } from '../folders';
import { useTestStore } from '../store/testStore';
import { testAccount } from './testAccount';

useTestStore();
afterEach(() => void vi.useRealTimers());

const asks = async (question: string, account: string) => (await get(`/account/${question}`, { account })).text();
const create = (account: string, more = {}) => post('/account/createAccount', { account, password: 'secret', ...more });

it('makes an account once, whatever the case of its address', async () => {
  const address = 'a+b/c%d@school.example';
  expect(await asks('accountExists', address)).toBe('NO');
  const unknown = await post('/account/verifyCredentials', { account: address, password: 'secret' });
  expect([unknown.status, await unknown.text()]).toEqual([401, 'ERROR_ACCOUNT_DOES_NOT_EXIST']);

  const created = await create(address.toUpperCase());
  expect(await created.text()).toMatch(/^OK:\d+$/);
  expect(created.headers.get('Access-Control-Allow-Origin')).toBe('*');
  expect([await asks('accountExists', address), await asks('accountSecured', address)]).toEqual(['YES', 'YES']);
  expect((await create(address, { password: 'another' })).status).toBe(400);
  expect(await logIn(address, 'secret')).toBe(200);
  const wrong = await post('/account/verifyCredentials', { account: address, password: 'another' });
  expect([wrong.status, await wrong.text()]).toEqual([401, expect.not.stringContaining('NOT_EXIST')]);
});

it('does not give an account without a password to whoever types one', async () => {
  const { email, secret } = await testAccount();
  expect(await asks('accountSecured', email)).toBe('NO');
  expect((await create(email)).status).toBe(400);
  expect([await logIn(email, 'secret'), await logIn(email, secret)]).toEqual([401, 200]);
});

it('takes the word of the companion site for an address that is new', async () => {
  vi.stubEnv('COMPANION_SECRET', 'shared');
  expect(await logIn('new@site.example', `email_hash:${createHmac('sha256', 'shared').update('new@site.example').digest('hex')}`)).toBe(
    200,
  );
});

it('stops the guessing of a password', async () => {
  const { email } = await testAccount('secret');
  await Promise.all(Array.from({ length: 10 }, () => logIn(email, 'guess')));
  expect(await logIn(email, 'secret')).toBe(429);
});

it.each([
  [{ account: '' }, 422],
  [{ account: 'nobody' }, 422],
  [{ account: 'a\0@school.example' }, 422],
  [{ account: '"a:b"@school.example' }, 422],
  [{ password: 'abc' }, 422],
  [{ password: 'token:abc' }, 422],
  [{ password: 'email_hash:abc' }, 422],
  [{ platform: 'x'.repeat(20_000) }, 413],
])('refuses the creation number %#', async (fields, status) => {
  expect((await create('refused@school.example', fields)).status).toBe(status);
  expect(await asks('accountExists', 'refused@school.example')).toBe('NO');
});

it('welcomes those who ask for it, and writes to an account in its language', async () => {
  await create('quiet@school.example', { isSendWelcomeEmail: 'false' });
  await create('zoe@school.example', { isSendWelcomeEmail: 'true', language: 'fr' });
  expect((await mailTo(folders.data, 'zoe@school.example')).subject).toBe('Bienvenue sur KavaTrilo');
  expect(await mailsTo(folders.data, 'quiet@school.example')).toEqual([]);
  await post('/account/requestResetPassword', { account: 'zoe@school.example' });
  expect((await mailTo(folders.data, 'zoe@school.example', /mot de passe/)).text).toContain('Ça arrive.');
});

it('mails only to accounts, and to each only ten times an hour', async () => {
  const mail = async (request: string, account: string) => (await post(`/account/${request}`, { account })).status;
  expect([await mail('requestResetPassword', 'no@school.example'), await mail('sendEmailVerification', 'no@school.example')]).toEqual([
    404, 404,
  ]);
  const { email } = await testAccount();
  const statuses = await Promise.all(
    Array.from({ length: 12 }, (_, n) => mail(n % 2 ? 'requestResetPassword' : 'sendEmailVerification', email)),
  );
  expect(statuses.filter((status) => status === 429)).toHaveLength(2);
  expect(await mailsTo(folders.data, email)).toHaveLength(10);
  vi.setSystemTime(Date.now() + 3_600_000);
  expect(await mail('requestResetPassword', email)).toBe(200);
});
