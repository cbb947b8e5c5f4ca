import { once } from 'node:events';
import type { AddressInfo } from 'node:net';
import { buffer } from 'node:stream/consumers';
import { SMTPServer, type SMTPServerOptions } from 'smtp-server';
import { expect, it, onTestFinished, vi } from 'vitest';
import { mailsTo, type ReceivedMail, readMail } from '../../test/mailbox';
import { testAccount } from '../accounts/testAccount';
import { post } from '../base/testRequests';
import { folders } from '../folders';
import { useTestStore } from '../store/testStore';

useTestStore();

/** A mail server on loopback that wants a login, and refuses the addresses of one domain. */
async function startSmtp(options: SMTPServerOptions = {}) {
  const received: (ReceivedMail & { recipients: string[] })[] = [];
  const smtp = new SMTPServer({
    disabledCommands: ['STARTTLS'],
    allowInsecureAuth: true,
    disableReverseLookup: true,
    onAuth: ({ username, password }, _, done) => done(password === 'p@ss' ? null : new Error('Wrong'), { user: username }),
    onRcptTo: ({ address }, _, done) => done(address.endsWith('@full.example') ? new Error(`${address} is full`) : null),
    async onData(stream, { envelope }, done) {
      received.push({ ...(await readMail(await buffer(stream))), recipients: envelope.rcptTo.map(({ address }) => address) });
      done();
    },
    ...options,
  });
  // It counts a client that refuses its certificate as an error, which unheard would end the run.
  smtp.on('error', () => {});
  await once(smtp.listen(0, '127.0.0.1'), 'listening');
  onTestFinished(() => smtp.close());
  const scheme = options.secure ? 'smtps' : 'smtp';
  vi.stubEnv('SMTP_URL', `${scheme}://app:p%40ss@127.0.0.1:${(smtp.server.address() as AddressInfo).port}`);
  vi.stubEnv('MAIL_FROM', 'KavaTrilo <hello@learn.example>');
  return received;
}

it('hands a mail to the mail server before it answers, and keeps no file of it', async () => {
  const received = await startSmtp();
  const { email } = await testAccount();
  expect((await post('/account/requestResetPassword', { account: email })).status).toBe(200);
  const link = expect.stringMatching(/\/account\/reset\?.*token=[\w-]{43}$/);
  expect(received).toMatchObject([{ recipients: [email], from: { address: 'hello@learn.example' }, link }]);
  expect(await mailsTo(folders.data, email)).toEqual([]);
});

it('says when a mail is refused, counts it not against the account, and logs no address', async () => {
  await startSmtp();
  const log = vi.spyOn(console, 'error');
  const account = 'ana@full.example';
  expect((await post('/account/createAccount', { account, password: 'secret', isSendWelcomeEmail: 'true' })).status).toBe(200);
  for (let n = 0; n < 11; n++) expect((await post('/account/sendEmailVerification', { account })).status).toBe(502);
  expect(log).toHaveBeenCalledWith(expect.stringContaining('550'));
  expect(log.mock.calls.join()).not.toContain(account);
});

it.each([
  ['a closed port', () => vi.stubEnv('SMTP_URL', 'smtp://127.0.0.1:1'), 'ECONNREFUSED'],
  ['a certificate that nobody vouches for', () => startSmtp({ secure: true }), 'CERT'],
])('tells the host of %s', async (_, prepare, code) => {
  vi.stubEnv('MAIL_FROM', 'KavaTrilo <hello@learn.example>');
  await prepare();
  const log = vi.spyOn(console, 'error');
  const { email } = await testAccount();
  expect((await post('/account/requestResetPassword', { account: email })).status).toBe(502);
  expect(log).toHaveBeenCalledWith(expect.stringContaining(code));
});
