import { afterEach, beforeEach, expect, it, onTestFinished, vi } from 'vitest';
import { clock } from '../../platform/clock';
import { Localization } from './Localization';
import { STR } from './STR';

const record = { VERSION: '11.17', LANGUAGE_ORIGINAL: 'es', TRANSLATION_AVAILABLE: ['en', 'fr'] };
let files: Record<string, object>;
let stored: Map<string, string>;
let heard: string[];

beforeEach(() => {
  files = {
    'data/localized.json': record,
    'data/content/es/string_en.json': { Save: 'Save', Close: 'Close' },
    'data/content/es/string_fr.json': { Save: 'Enregistrer' },
  };
  // Like a web server that answers every unknown path with the app's page.
  const answer = (path: string) => (files[path] ? Response.json(files[path]) : new Response('<!doctype html>'));
  vi.stubGlobal('fetch', async (path: string) => answer(path.split('?')[0]!));
  vi.stubGlobal('navigator', { language: 'fr-CA', userAgent: '' });
  stored = new Map();
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => stored.get(key) ?? null,
    setItem: (key: string, text: string) => stored.set(key, text),
  });
  vi.spyOn(console, 'error').mockImplementation(() => {});
  heard = [];
  for (const event of ['STRSuccess', 'STRLoaded', 'STRChanged'] as const) {
    Localization.on(event, () => heard.push(`${event} ${Localization.getLoadedTranslationLang()}`));
  }
});

afterEach(() => {
  for (const event of ['STRSuccess', 'STRLoaded', 'STRChanged'] as const) Localization.off(event);
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

const savedLanguage = () => stored.get('ZORV.LNG.LANGUAGE_TRANSLATION');

it('tells the caller when the course or its texts cannot be read, and starts at the next try', async () => {
  const { 'data/localized.json': course, 'data/content/es/string_fr.json': table } = files;
  delete files['data/localized.json'];
  await expect(Localization.init()).rejects.toThrow();
  files['data/localized.json'] = course!;
  delete files['data/content/es/string_fr.json'];
  await expect(Localization.init()).rejects.toThrow();
  expect(heard).toEqual([]);
  expect(savedLanguage()).toBeUndefined();

  files['data/content/es/string_fr.json'] = table!;
  await Localization.init();
  expect(heard).toEqual(['STRSuccess fr', 'STRLoaded fr']);
  expect(STR.Save).toBe('Enregistrer');
  expect(savedLanguage()).toBe('fr');
  await Localization.whenLoaded();
});

it('reads the one table of a monolingual course and names its learned language', async () => {
  files['data/localized.json'] = { ...record, TRANSLATION_AVAILABLE: [] };
  files['data/content/es/string_all.json'] = { Save: 'Guardar' };
  await Localization.init();
  expect(STR.Save).toBe('Guardar');
  expect(Localization.getLoadedTranslationLang()).toBe('es');
  expect(Localization.getContentTranslation()).toBe('all');
  expect(savedLanguage()).toBeUndefined();
});

it('on an iPhone each course keeps its language, and a lite build has all tables in lite folders', async () => {
  vi.stubGlobal('webkit', { messageHandlers: { bridge: {} } });
  files['data/localized.json'] = { ...record, LITE_VERSION: true };
  files['data/content/es-lite/string_fr.json'] = { Save: 'Enregistrer' };
  await Localization.init();
  expect(stored.get('ZORV.LNG.LANGUAGE_TRANSLATION_es')).toBe('fr');
  Localization.LOCALIZED = { ...Localization.LOCALIZED, LITE_VERSION: false };
  expect(Localization.getPath('en')).toBe('data/content/es-lite/string_en.json');
});

it('changes the course with the language before it says so, and takes both back when that fails', async () => {
  let content = 'fr';
  let isFull = false;
  Localization.onContentLanguageChange(async (code) => {
    await Promise.resolve();
    if (isFull) throw new Error('The disk is full');
    content = code;
    heard.push(`content ${code}`);
  });
  await Localization.init();
  heard = [];

  await Localization.changeTranslationLanguage('en');
  expect(heard).toEqual(['content en', 'STRSuccess en', 'STRChanged en']);
  expect(savedLanguage()).toBe('en');

  isFull = true;
  await expect(Localization.changeTranslationLanguage('fr')).rejects.toThrow('full');
  isFull = false;
  await expect(Localization.changeTranslationLanguage('it')).rejects.toThrow();
  expect(heard).toHaveLength(3);
  expect([content, Localization.getLoadedTranslationLang(), savedLanguage()]).toEqual(['en', 'en', 'en']);
  expect(STR).toEqual({ Save: 'Save', Close: 'Close' });

  // The first table arrives last.
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const quick = fetch;
  vi.stubGlobal('fetch', async (path: string) => {
    if (path.includes('_fr')) await clock.wait(1000);
    return quick(path);
  });
  const changes = ['fr', 'en'].map((code) => Localization.changeTranslationLanguage(code));
  await vi.advanceTimersByTimeAsync(1000);
  await Promise.all(changes);
  expect([content, STR.Save, savedLanguage()]).toEqual(['en', 'Save', 'en']);
});
