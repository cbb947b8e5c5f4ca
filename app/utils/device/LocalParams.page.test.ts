import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { LocalParams } from './LocalParams';

beforeEach(() => localStorage.clear());
afterEach(() => vi.restoreAllMocks());

it.each([
  [true, true],
  [false, false],
  [null, null],
  [5, '5'],
  ['', ''],
])('%j reads back as %j', (value, expected) => {
  LocalParams.setParam('key', value);
  expect(LocalParams.getParam('key')).toBe(expected);
});

it('a launch is the first one until that is denied', () => {
  const answers = [null, false, 'no'].map((value) => {
    if (value !== null) LocalParams.setFirstLaunch(value);
    return LocalParams.isFirstLaunch();
  });
  expect(answers).toEqual([true, false, true]);
});

it('a course without an interface language of its own takes the last one chosen', () => {
  LocalParams.setUserTranslationLang('fr', 'es-lite');
  LocalParams.setUserTranslationLang('de');
  expect(['es', 'en', undefined].map(LocalParams.getUserTranslationLang)).toEqual(['fr', 'de', 'de']);
});

it('the sound version of a course is its own', () => {
  LocalParams.setSoundsVersionNumber('7');
  expect([LocalParams.getSoundsVersionNumber(), LocalParams.getSoundsVersionNumber('es')]).toEqual(['7', null]);
});

it.each(['[1]', '{broken', '"text"', 'true', '{"other":true}'])('sound packs are remembered after %s', (stored) => {
  localStorage.setItem('ZORV.soundPacks', stored);
  expect(LocalParams.isSoundPackDownloaded('basic')).toBe(false);
  LocalParams.setSoundPackDownloaded('basic');
  expect(LocalParams.isSoundPackDownloaded('basic')).toBe(true);
  expect(LocalParams.isSoundPackDownloaded('other')).toBe(stored.includes('other'));
});

it('a chosen font size applies from the start', () => {
  LocalParams.init();
  expect(document.documentElement.dataset.fontsize).toBeUndefined();
  LocalParams.setFontSize(18);
  LocalParams.init();
  expect(document.documentElement.dataset.fontsize).toBe('18');
});

it('works without a storage', () => {
  vi.spyOn(window, 'localStorage', 'get').mockImplementation(() => {
    throw new DOMException('Blocked', 'SecurityError');
  });
  LocalParams.setParam('key', 'value');
  LocalParams.removeParam('key');
  expect([LocalParams.getParam('key'), LocalParams.isFirstLaunch(), LocalParams.isSoundPackDownloaded('basic')]).toEqual([
    null,
    true,
    false,
  ]);
});
