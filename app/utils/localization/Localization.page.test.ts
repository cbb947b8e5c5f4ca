import { afterEach, expect, it, vi } from 'vitest';
import { Localization } from './Localization';
import { readLocalized } from './LocalizedRecord';

const address = location.href;

afterEach(() => {
  vi.unstubAllGlobals();
  localStorage.clear();
  history.replaceState(null, '', address);
});

it('the page carries the course and the interface language, and so does the address after a change', async () => {
  const record = { LANGUAGE_ORIGINAL: 'en', TYPE_VERSION: 'vorl', TRANSLATION_AVAILABLE: ['fr', 'pt'] };
  vi.stubGlobal('fetch', async (path: string) => Response.json(path === 'data/localized.json' ? record : { Save: path }));
  history.replaceState({ kept: true }, '', '?user=ann&translation=pt-br#learn/stack');

  await Localization.init();
  expect([...document.body.classList]).toEqual(expect.arrayContaining(['en', 'vorl', 'en-vorl']));
  expect(document.documentElement.lang).toBe('pt');

  await Localization.changeTranslationLanguage('fr');
  expect(document.documentElement.lang).toBe('fr');
  expect(location.search + location.hash).toBe('?user=ann&translation=fr#learn/stack');
  expect(history.state).toEqual({ kept: true });
});

it("a client's edition has its own classes and style sheet, and takes them along when it is left", () => {
  document.body.className = 'web es';
  document.body.innerHTML = '<link id="main_css"><link id="custom_css_en-vyx" disabled>';
  const look = () => [document.body.className, ...[...document.body.querySelectorAll('link:not([disabled])')].map(({ id }) => id)];

  Localization.LOCALIZED = readLocalized({ LANGUAGE_ORIGINAL: 'en', TYPE_VERSION: 'vyx', B2B: true, HOSTED_APP: true });
  Localization.updateCSS(null, 'es', 'es');
  expect(look()).toEqual(['web en vyx en-vyx', 'custom_css_en-vyx']);

  Localization.LOCALIZED = readLocalized({ LANGUAGE_ORIGINAL: 'fr' });
  Localization.updateCSS('vyx', 'en-vyx', 'en');
  expect(look()).toEqual(['web fr', 'main_css']);
});
