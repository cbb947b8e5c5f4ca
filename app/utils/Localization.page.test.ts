/*
 * Starts the localization with a stubbed fetch and a prepared address, changes the language once,
 * and checks what the page and the address show after each step.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { Localization } from './Localization';

const address = location.href;

afterEach(() => {
  vi.unstubAllGlobals();
  localStorage.clear();
  history.replaceState(null, '', address);
});

it('the page carries the course and the interface language, and so does the address after a change', async () => {
  const record = { LANGUAGE_ORIGINAL: 'en', TYPE_VERSION: 'vorl', TRANSLATION_AVAILABLE: ['fr', 'pt'] };
  // Any other path answers a string table whose one text is that path.
  vi.stubGlobal('fetch', async (path: string) => Response.json(path === 'data/localized.json' ? record : { Save: path }));
  // The record offers pt but not pt-br, so pt is expected. The user, the hash and the history
  // state must outlive the change.
  history.replaceState({ kept: true }, '', '?user=ann&translation=pt-br#learn/stack');

  await Localization.init();
  expect([...document.body.classList]).toEqual(expect.arrayContaining(['en', 'vorl', 'en-vorl']));
  expect(document.documentElement.lang).toBe('pt');

  await Localization.changeTranslationLanguage('fr');
  expect(document.documentElement.lang).toBe('fr');
  expect(location.search + location.hash).toBe('?user=ann&translation=fr#learn/stack');
  expect(history.state).toEqual({ kept: true });
});
