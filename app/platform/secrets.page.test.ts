/*
 * Checks where `secrets` puts a secret in a browser: in memory, or encrypted in IndexedDB. The
 * tests read the store directly beside the public calls, because a secret held in memory would
 * look the same through `get`.
 */
import { createStore, values } from 'idb-keyval';
import { afterEach, expect, it, vi } from 'vitest';
import { keptTokens } from './keptTokens';
import { secrets } from './secrets';

const TOKEN = 'token:5ecre7';
const stored = () => values<{ key: CryptoKey; data: ArrayBuffer }>(createStore('secrets', 'tokens'));

afterEach(async () => {
  // The stubs go first, so that the removal below reaches the browser's store and not the frame's.
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
  await secrets.remove('password');
});

it('a browser keeps a token, encrypted with a key that cannot be taken out', async () => {
  await secrets.set('password', TOKEN);
  expect(await keptTokens.get('password')).toBe(TOKEN);
  const [sealed] = await stored();
  // JSON shows an `ArrayBuffer` as an empty object, so its bytes are decoded and searched as well.
  expect(`${JSON.stringify(sealed)} ${new TextDecoder().decode(sealed!.data)}`).not.toContain('5ecre7');
  await expect(crypto.subtle.exportKey('raw', sealed!.key)).rejects.toThrow();
});

it("a browser does not keep a brief secret that looks like the server's token", async () => {
  await secrets.setBriefly('password', TOKEN);
  expect([await secrets.get('password'), await stored()]).toEqual([TOKEN, []]);
});

it.each([
  ['a removal', () => secrets.remove('password'), null],
  ['a password', () => secrets.set('password', 'plain'), 'plain'],
  ['a refusal by the server', () => secrets.replace('password', TOKEN, ''), null],
])('%s leaves nothing in the browser, even while the token is still being written', async (_, change, left) => {
  // Both calls are made without waiting in between, and the queue runs them in that order. The
  // replacement therefore finds the token it expects, and its empty secret removes it.
  await Promise.all([secrets.set('password', TOKEN), change()]);
  expect([await secrets.get('password'), await stored()]).toEqual([left, []]);
});

it("the companion site's frame neither sees nor changes the browser's token", async () => {
  await secrets.set('password', TOKEN);
  vi.stubGlobal('isWeb', true);
  expect(await secrets.get('password')).toBeNull();
  await secrets.set('password', 'token:other');
  // Frame and browser share one map in memory, which the browser reads before the kept token.
  // Without this removal the last read would answer "token:other".
  await secrets.remove('password');
  vi.stubGlobal('isWeb', false);
  expect(await secrets.get('password')).toBe(TOKEN);
});

it('a token lasts as long as the page where the browser cannot encrypt it', async () => {
  // With no key to be had, `keptTokens.set` has to answer false and not reject, for only then does
  // the token go into memory.
  vi.spyOn(crypto.subtle, 'generateKey').mockRejectedValue(new Error('not on this page'));
  await secrets.set('password', TOKEN);
  expect([await secrets.get('password'), await stored()]).toEqual([TOKEN, []]);
});
