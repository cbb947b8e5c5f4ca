import { writeFile } from 'node:fs/promises';
import { expect, it, vi } from 'vitest';
import { app } from '../app';
import { useTestFolders } from '../base/testFolders';
import { folders } from '../folders';

useTestFolders({ 'data/config.json': '{"en-firm":{"CONF_EMAIL_DOMAINS_":{"emailDomains":["firm.example"]}}}' });

it.each([
  [{ languageOriginal: 'en', typeVersion: 'firm', isLite: 'false', configKey: 'CONF_EMAIL_DOMAINS_' }, { emailDomains: ['firm.example'] }],
  [{ languageOriginal: 'en', typeVersion: '', isLite: 'false', configKey: 'CONF_EMAIL_DOMAINS_' }, {}],
  [{ languageOriginal: 'en', typeVersion: 'firm', isLite: 'false', configKey: 'constructor' }, {}],
])('the configuration of %o', async (fields, values) => {
  const answer = await app.request('/api/get-config', { method: 'POST', body: new URLSearchParams(fields) });
  expect(await answer.json()).toEqual(values);
});

it('reads no form of any length into its memory', async () => {
  const answer = await app.request('/api/get-config', { method: 'POST', body: new URLSearchParams({ configKey: 'x'.repeat(5000) }) });
  expect(answer.status).toBe(413);
});

it.each(['{"es":', 'null'])('the broken file %s is named in the log and counts as empty', async (text) => {
  const log = vi.spyOn(console, 'error').mockReturnValue();
  await writeFile(`${folders.data}/config.json`, text);
  const answer = await app.request('/api/get-config', { method: 'POST', body: new URLSearchParams({ languageOriginal: 'es' }) });
  expect([answer.status, await answer.json()]).toEqual([200, {}]);
  expect(log).toHaveBeenLastCalledWith(expect.stringContaining('config.json'));
});
