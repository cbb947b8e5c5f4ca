import { expect, it } from 'vitest';
import { testAccount } from '../accounts/testAccount';
import { serverStore } from '../store/serverStore';
import { useTestStore } from '../store/testStore';
import { writeVariable } from '../sync/writeVariable';
import { logCommand } from './logCommand';

useTestStore();

it("prints one course's entries decoded and in their order, without what would steer a terminal", async () => {
  const { uid, email } = await testAccount();
  const variables = {
    logCount: '5',
    'log-0': '[2000][router] third',
    'log-1': '[2000][LOGGER.error] &#39;a&quot;\u001b[2J\nat b',
    'log-2': '[999][start] first',
    'log-3': '[2000][router] second',
  };
  await serverStore.transaction(async (run) => {
    for (const [name, value] of Object.entries(variables)) await writeVariable(run, { uid, course: 'es' }, name, value);
  });
  expect((await logCommand([email.toUpperCase(), 'es'])).split('\n')).toEqual([
    '1970-01-01T00:00:00.999Z [start] first',
    '1970-01-01T00:00:02.000Z [router] second',
    '1970-01-01T00:00:02.000Z [router] third',
    `1970-01-01T00:00:02.000Z [LOGGER.error] "a' [2J`,
    '  at b',
  ]);
  expect(await logCommand([email, 'fr'])).toBe('No entry has been synced.');
});

it.each([
  [['ana@school.example'], 'ADDRESS COURSE'],
  [['ana@school.example', 'es', 'on'], 'ADDRESS COURSE'],
  [['ana@school.example', 'es', '5', 'SRS'], 'ADDRESS COURSE'],
  [['ana@school.example', 'es', '5'], 'No account'],
])('refuses %j', async (words, message) => {
  await expect(logCommand(words)).rejects.toThrow(message);
});
