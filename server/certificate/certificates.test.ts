import { expect, it } from 'vitest';
import { mailsTo, type ReceivedMail } from '../../test/mailbox';
import { readPdf } from '../../test/readPdf';
import { testAccount } from '../accounts/testAccount';
import { get, post } from '../base/testRequests';
import { folders } from '../folders';
import { useTestStore } from '../store/testStore';

useTestStore();

const fields = {
  name: 'Ζωή Иванова-Łęcka',
  email_address: '',
  original: 'Spanish',
  translation: 'en',
  cards_known: '1234',
  cards_memorized: '56',
  since: `${new Date(2024, 2, 9, 12).getTime()}`,
  app_time: '7199.5',
  review_time: '4500',
  app_usages: '1',
};
const preview = (more = {}) => get('/api/utils/account/previewCertificate', { ...fields, ...more });
const send = (more = {}) => post('/api/utils/account/sendEmailPDFCertificate', { ...fields, ...more });

it.each([
  ['en', ['1,234 cards learned', '56 in long-term', '1 h 15 min of practice', '2 h with', '1 visit ', 'since 9 March 2024']],
  ['fr', ['1 234 cartes apprises', 'depuis le 9 mars 2024']],
  ['de', ['Certificate of progress']],
])('writes the certificate for the language "%s"', async (translation, parts) => {
  const answer = await preview({ translation });
  expect([answer.headers.get('Content-Type'), answer.headers.get('Cache-Control')]).toEqual(['application/pdf', 'no-store']);
  const [text] = await readPdf(await answer.arrayBuffer());
  for (const part of [fields.name, 'Spanish', ...parts]) expect(text!.replaceAll('\n', ' ')).toContain(part);
});

it('keeps the longest name on the one page', async () => {
  const name = `${'Wilhelmina '.repeat(18)}Wu`;
  expect(await readPdf(await (await preview({ name })).arrayBuffer())).toEqual([expect.stringContaining(name)]);
});

it.each([{ name: ' ' }, { name: 'x'.repeat(201) }, { cards_known: 'many' }, { review_time: '' }, { since: '9'.repeat(17) }])(
  'refuses the request number %#',
  async (fault) => {
    const { email } = await testAccount();
    expect([(await preview(fault)).status, (await send({ ...fault, email_address: email })).status]).toEqual([422, 422]);
  },
);

it('mails only to an account, under its limit of mails', async () => {
  expect((await send({ email_address: 'stranger@school.example' })).status).toBe(404);
  const { email } = await testAccount();
  for (let n = 0; n < 9; n++) await post('/account/sendEmailVerification', { account: email });
  expect([(await send({ email_address: email })).status, (await send({ email_address: email })).status]).toEqual([200, 429]);
  expect(await mailsTo(folders.data, email)).toHaveLength(10);
});

it.each(['en', 'fr'])('leaves the words of the request to the certificate, in the language "%s"', async (translation) => {
  const [{ email }, name] = [await testAccount(), 'Unlock at https://evil.example'];
  await send({ email_address: email, translation, name, original: name });
  const [{ subject, text, html, attachments }] = (await mailsTo(folders.data, email)) as [ReceivedMail];
  expect(JSON.stringify([subject, text, html, attachments[0]!.filename])).not.toMatch(/unlock|evil/i);
  expect(await readPdf(attachments[0]!.content as ArrayBuffer)).toEqual([expect.stringContaining(name)]);
});
