import { expect, it, vi } from 'vitest';
import { post } from '../base/testRequests';
import { serverStore } from '../store/serverStore';
import { useTestStore } from '../store/testStore';
import { MAX_MEMBERS_A_DAY } from './newsletter';

useTestStore();

const listId = '0123456789';
const subscribe = (subscriptionParams: string) => post('/api/utils/account/subscribeNewsletter', { listId, subscriptionParams });
const update = (email_address: string) =>
  post('/api/utils/account/updateNewsletterMemberInfo', { listId, email_address, merge_fields: '{"FNAME":"Anna"}' });
const members = () => serverStore.transaction((run) => run('SELECT address, fields FROM newsletter_members'));

it('lists a member once, names the address the second time, and updates only members', async () => {
  const member = (FNAME: string) => JSON.stringify({ email_address: 'Ana+es@school.example', merge_fields: { FNAME } });
  expect((await subscribe(member('Ana'))).status).toBe(200);
  const again = await subscribe(member('Other'));
  expect([again.status, (await again.json()).detail]).toEqual([400, expect.stringContaining('ana+es@school.example')]);
  expect(await members()).toEqual([{ address: 'ana+es@school.example', fields: '{"FNAME":"Ana"}' }]);
  expect([(await update('ana+es@school.example')).status, (await update('bo@school.example')).status]).toEqual([200, 404]);
  expect(await members()).toEqual([{ address: 'ana+es@school.example', fields: '{"FNAME":"Anna"}' }]);
});

it.each([
  '{',
  'null',
  '{"email_address":"nobody"}',
  JSON.stringify({ email_address: 'ana@school.example', merge_fields: { FNAME: 'x'.repeat(2000) } }),
])('refuses the member %.40s', async (record) => {
  expect((await subscribe(record)).status).toBe(422);
});

it('takes so many new members a day, goes on knowing those that it has, and has room again the next day', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: Date.UTC(2031, 0, 1) });
  const join = async (name: string) => (await subscribe(JSON.stringify({ email_address: `${name}@school.example` }))).status;
  const answers = await Promise.all(Array.from({ length: MAX_MEMBERS_A_DAY }, (_, number) => join(`${number}`)));
  expect([new Set(answers), await join('late'), await join('1')]).toEqual([new Set([200]), 429, 400]);
  vi.setSystemTime(Date.UTC(2031, 0, 2));
  expect(await join('late')).toBe(200);
  vi.useRealTimers();
});
