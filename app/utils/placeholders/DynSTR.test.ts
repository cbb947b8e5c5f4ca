/*
 * Checks the texts that DynSTR builds against a course record chosen by each test. The set-up
 * before each test opens a plain Spanish course with English strings, and a test that needs
 * another course calls open again. DynSTR keeps nothing between calls, so an expectation reflects
 * the record, browser and stored values in place when it runs. Whatever a test changes must
 * therefore be set before the getter is called.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import en from '../../../course/strings/en.json';
import { settings } from '../../platform/settings';
import { Localization } from '../localization/Localization';
import { readLocalized } from '../localization/LocalizedRecord';
import { replaceStrings } from '../localization/STR';
import { CachedVariable } from '../variables/CachedVariable';
import { DynSTR } from './DynSTR';

let stored: Record<string, string>;

/**
 * Fields of the given record are spread last, so they win over the defaults: passing
 * LANGUAGE_ORIGINAL 'en' replaces 'es' while both translations stay.
 */
function open(record: object, translation = 'en'): void {
  Localization.LOCALIZED = readLocalized({ VERSION: '11.17', LANGUAGE_ORIGINAL: 'es', TRANSLATION_AVAILABLE: ['en', 'fr'], ...record });
  Localization.translationLoaded = translation;
}

const agents = {
  iphone: 'Mozilla/5.0 (iPhone; CPU iPhone OS 18_0 like Mac OS X) AppleWebKit/605.1.15',
  android: 'Mozilla/5.0 (Linux; Android 15; Pixel 9) AppleWebKit/537.36',
  kindle: 'Mozilla/5.0 (Linux; Android 11; KFTT) AppleWebKit/537.36',
  desktop: 'Mozilla/5.0 (X11; Linux x86_64) AppleWebKit/537.36',
};
const use = (device: keyof typeof agents) => vi.stubGlobal('navigator', { userAgent: agents[device] });

beforeEach(() => {
  stored = {};
  // The stub looks into the variable at each call, so a test can replace the whole object later.
  // It answers null for an absent key, as a real browser storage does.
  vi.stubGlobal('localStorage', { getItem: (key: string) => stored[key] ?? null });
  replaceStrings(en);
  open({});
});
afterEach(() => {
  vi.unstubAllGlobals();
  CachedVariable.clearAllAndReset();
});

/**
 * The build number is in seconds and the export date in milliseconds. Months count from 0, so 5 is
 * June and 4 is May.
 */
const built = `${new Date(2025, 5, 4, 12).getTime() / 1000}`;
const exported = `${new Date(2025, 4, 31, 12).getTime()}`;

// Sounds 'abc' are neither a number nor marked '-lite', so they count as none, while '11.17-lite'
// passes by its suffix. The content date needs a build number: the first three rows have an export
// date too, but show none.
it.each([
  // course, sounds on the device, without the content's date → version
  [{}, '11.17', false, '11.17 (fr-es) - sounds : 11.17'],
  [{ TYPE_VERSION: 'dravo' }, 'abc', false, '11.17 (es-dravo) - sounds : no-sounds'],
  [{ LITE_VERSION: true }, '11.17-lite', false, '11.17 (fr-es-lite) - sounds : 11.17-lite'],
  [{ BUILD_NUMBER: built }, '', true, '11.17 (fr-es) - sounds : no-sounds<br/> (build: 2025-06-04)'],
  [{ BUILD_NUMBER: built }, '', false, '11.17 (fr-es) - sounds : no-sounds<br/> (build: 2025-06-04)<br/> (content: 2025-05-31)'],
])('the version of %j with the sounds %j', (record, sounds, ignoresContent, expected) => {
  open(record, 'fr');
  // The key holds the course's id, so it can be built only after the record is open.
  stored = { [`ZORV.soundsVersion_${Localization.getGuestCourseId()}`]: sounds, export_date_es: exported };
  expect(DynSTR.get_ZorvVersion(ignoresContent)).toBe(expected);
});

// Only the iPhone row has 'fr_' before the course.
it('servers know an app for iPhones by its interface language too', () => {
  open({ LANGUAGE_ORIGINAL: 'en', TYPE_VERSION: 'vorl' }, 'fr');
  const names = (['iphone', 'android', 'desktop'] as const).map((device) => {
    use(device);
    return [DynSTR.get_DevicePlatform(), DynSTR.get_AppName()];
  });
  expect(names).toEqual([
    ['iOS', 'zorv_fr_en-vorl'],
    ['Android', 'zorv_en-vorl'],
    ['web', 'zorv_en-vorl'],
  ]);
});

// 'unnamed' has no long name in the string table, so the name falls back to that of the language.
it.each([
  // variant → long name
  [null, 'Spanish'],
  ['vorl', 'Business Spanish'],
  ['unnamed', 'Spanish'],
])('the course with the variant %j is called %s', (TYPE_VERSION, expected) => {
  open({ TYPE_VERSION });
  expect(DynSTR.getOriginalLongLanguageNameWithTypeVersion()).toBe(expected);
});

// A missing level gives one question mark, a level without a description gives two.
it.each([
  ['', '?'],
  ['0', 'Beginner A1'],
  ['3.5', '??'],
  ['4', 'Beginner A2'],
  ['10', '??'],
])('describes the level %j as %s', (level, expected) => {
  CachedVariable.clearCacheAndSetForName('Level', level);
  expect(DynSTR.get_currentLevelDescriptionCEFR()).toBe(expected);
});

it('lists the courses by language, those of a firm with its domains, and single ones last', () => {
  // The hosted edition adds a course to the English group and so appears under that heading, at
  // index 6.
  open({ FURTHER_HOSTED_APP_DOMAINS: [{ app: 'en-vyx', lang: 'en', domains: ['vyx.example'] }] });
  const rows = DynSTR.getSupportedAppsWithLabel(true);
  expect(rows.filter(({ isOptGroup }) => isOptGroup).map(({ label }) => label)).toEqual(['English', 'Spanish', 'Other languages']);
  expect(rows.slice(1, 3).map(({ name, label }) => [name, label])).toEqual([
    ['en', '- General English'],
    ['en-vorl', '- Business English'],
  ]);
  expect(rows[6]).toEqual({
    name: 'en-vyx',
    lang: 'en',
    label: '- English (Vyx)',
    isOptGroup: false,
    conditional_display: ['vyx.example'],
  });
  // Arabic has a single course, so it gets no heading of its own and its lang becomes that of the
  // shared group.
  expect(rows.at(-1)).toMatchObject({ name: 'ar', lang: 'others', label: '- Arabic' });
});

it.each([
  // device → store, where to rate the app
  ['android', 'Google Play', 'market://details?id=com.kavatrilo.es'],
  ['kindle', 'Amazon Appstore', 'amzn://apps/android?p=com.kavatrilo.es'],
  ['iphone', 'App Store', 'itms-apps://apps.apple.com/en/app/id2'],
  // No address: the button has only its text.
  ['desktop', 'our website', en.rateApp],
] as const)('%s has its own store', (device, store, address) => {
  // The lite entry stands first on purpose: the iPhone address must end in id2, so taking simply
  // the first entry would fail.
  open({ CONTAINER_APPS_STORE_IDS: [{ 'app.lite': '1' }, { app: '2' }] });
  use(device);
  expect(DynSTR.get_nameStore()).toBe(store);
  // The first value of the lit template is the link's address when there is one, otherwise the
  // label.
  expect(DynSTR.get_urlStoreReview()?.values[0]).toBe(address);
});

it('the web site is French unless told otherwise, and there may be none', () => {
  expect(DynSTR.get_urlZorvSite()).toBeUndefined();
  settings.siteLink = 'https://site.example/';
  expect(DynSTR.get_urlZorvSite()).toBe('https://site.example/en/');
  open({}, 'fr');
  expect(DynSTR.get_urlZorvSite()).toBe('https://site.example/');
  // The settings object is shared by the tests and not reset after each, so the link is emptied
  // here.
  settings.siteLink = '';
});
