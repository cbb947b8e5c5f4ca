import { rm, writeFile } from 'node:fs/promises';
import { expect, it, vi } from 'vitest';
import { useTestFolders } from '../base/testFolders';
import { get } from '../base/testRequests';
import { folders } from '../folders';

const list = [
  { id: 9, message: 'for all' },
  { id: '100', course: 'es', language: 'fr' },
  { id: 57, course: 'es' },
  { id: 200, course: 'en-firm' },
  { course: 'es' },
];
useTestFolders({ 'data/messages.json': JSON.stringify(list) });

async function poll(original: string, type: string, translation: string) {
  const fields = { 'userData[original]': original, 'userData[type_version]': type, 'userData[translation]': translation };
  return (await get('/api/messages/messaging/poll', fields)).json();
}

it.each([
  // learned, variant, interface → id
  ['es', '', 'fr', 100],
  ['es', '', 'en', 57],
  ['en', 'firm', 'fr', 200],
  ['en', '', 'fr', 9],
])('%s %s in %s gets the message %d', async (original, type, translation, id) => {
  expect((await poll(original, type, translation)).id).toBe(id);
});

it('a broken file is named in the log and counts as empty; a missing one is no fault', async () => {
  const log = vi.spyOn(console, 'error').mockReturnValue();
  const file = `${folders.data}/messages.json`;
  for (const change of [() => writeFile(file, '[{'), () => writeFile(file, '[null]'), () => rm(file)]) {
    await change();
    expect(await poll('es', '', 'en')).toEqual({ id: 0 });
  }
  expect(log.mock.calls.flat()).toEqual([expect.stringContaining(file), expect.stringContaining(file)]);
});
