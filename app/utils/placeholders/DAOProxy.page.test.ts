import { beforeEach, expect, it, vi } from 'vitest';
import en from '../../../course/strings/en.json';
import fr from '../../../course/strings/fr.json';
import { Logger } from '../base/Logger';
import { openTestCourse } from '../database/testCourse';
import { LocalParams } from '../device/LocalParams';
import { replaceStrings } from '../localization/STR';
import { CachedVariable } from '../variables/CachedVariable';
import { DAOProxy } from './DAOProxy';

const pages = import.meta.glob<string>('../../../course/pages/*.html', { query: '?raw', import: 'default', eager: true });

const fill = DAOProxy.replaceHTMLByValuePromise;

const parse = (html: string) => new DOMParser().parseFromString(html, 'text/html').body;
const read = (html: string) => parse(html).textContent.trim();

beforeEach(async () => {
  vi.restoreAllMocks();
  vi.spyOn(Logger, 'debug').mockReturnValue();
  replaceStrings(en);
  CachedVariable.clearAllAndReset();
  await openTestCourse({ cards: [{ tags: 'gen_7,food' }, { tags: 'gen_7' }, { id: '7', typeCard: 'PAGE' }] });
});

it.each([
  [
    'a text without placeholders',
    '<p>One &amp; <span class="small">two</span><br></p>',
    '<p>One &amp; <span class="small">two</span><br></p>',
  ],
  ['0', '<span class="nbCardKnown">some</span>', '<span class="nbCardKnown">0</span>'],
  ['a name that nobody serves', '<span class="nothing">stand-by</span>', '<span class="nothing">stand-by</span>'],
  ['a value that there is none of', '<span class="string.nothing">stand-by</span>', '<span class="string.nothing">stand-by</span>'],
  [
    'a text of the interface',
    '<span class="string.levelDescriptionCEFR_0_3"></span>',
    '<span class="string.levelDescriptionCEFR_0_3">Beginner A1</span>',
  ],
  ['a value in its own place', '<p>In <span class="originalLngName" plain="true">it</span></p>', '<p>In Spanish</p>'],
  ['a false condition', '<div data-type="condition" data-condition="!isWeb">a</div>b', 'b'],
  ['no condition', '<div data-type="condition">a</div>b', 'b'],
])('fills %s', async (_, html, expected) => {
  expect(await fill(html)).toBe(expected);
});

it('keeps a block whose condition it cannot read, and runs nothing of it', async () => {
  const error = vi.spyOn(Logger, 'error').mockReturnValue();
  const html = '<div data-type="condition" data-condition="alert(1)">a</div>';
  expect(await fill(html)).toBe(html);
  expect(error).toHaveBeenCalledOnce();
});

it('serves neither the password nor the way to sign in', async () => {
  LocalParams.setParam('authMethod', 'fb');
  localStorage.setItem('userPassword', 'secret');
  const html = '<span class="UserPassword"></span><span class="AuthMethod"></span>';
  expect(await fill(html)).toBe(html);
  localStorage.clear();
});

it('puts in as text what the learner or a server wrote', async () => {
  CachedVariable.clearCacheAndSetForName('userEmail', '<img src=x onerror=alert(1)>');
  for (const isPlain of [false, true]) {
    const html = await fill('<span class="UserEmail"></span>', null, isPlain);
    expect(html).toContain('&lt;img src=x onerror=alert(1)&gt;');
  }
});

it('asks once for each name and parameter, and mixes none of them up', async () => {
  const get_word = vi.fn((param: string) => `word ${param}`);
  const get_words = vi.fn(async (param: string) => `words ${param}`);
  DAOProxy.addAdditionalReplacementObject({ name: 'test', get_word, get_words });
  const html = '<span class="word" id="s1"></span>, <span class="words" id="1"></span>, <span class="word" id="s1"></span>';
  expect(read(await fill(html))).toBe('word s1, words 1, word s1');
  expect(get_word).toHaveBeenCalledOnce();
});

it('answers values by name, and none for what is not served', async () => {
  const values = await DAOProxy.getValuesOfName(['nbCardKnown', 'originalLngCode', 'UserEmail', 'UserPassword']);
  expect(values).toEqual({ nbCardKnown: 0, originalLngCode: 'es' });
});

it('a provider that fails leaves its place and all others alone', async () => {
  vi.spyOn(Logger, 'error').mockReturnValue();
  DAOProxy.addAdditionalReplacementObject({ name: 'test', get_word: () => Promise.reject(new Error('no')) });
  expect(read(await fill('<span class="word">a</span> <span class="nbCardKnown">b</span>'))).toBe('a 0');
});

it.each([
  ['en', '1202.6'],
  ['fr', '1202,6'],
])('writes a fraction in %s as %s', async (translation, expected) => {
  await openTestCourse({ translation });
  DAOProxy.addAdditionalReplacementObject({ name: 'fraction', get_pace: () => 1202.6 });
  expect(read(await fill('<span class="pace"></span>'))).toBe(expected);
});

it('writes durations, the last format for all places of a value', async () => {
  const error = vi.spyOn(Logger, 'error').mockReturnValue();
  DAOProxy.addAdditionalReplacementObject({ name: 'test', get_time: () => 90_061, get_long: () => 90_061 });
  const html = '<span class="time duration"></span>; <span class="long duration"></span>; <span class="long duration2"></span>; ';
  expect(read(await fill(html))).toBe('1 d; 1 d, 1 h, 1 min, 1 sec; 1 d, 1 h, 1 min, 1 sec;');
  expect(read(await fill('<span class="time done"></span>'))).toBe('90061');
  expect(error).toHaveBeenCalledOnce();
});

it('a lesson lists its cards, and its button leads to them', async () => {
  const html =
    '<span class="cardsWithTag" id="gen_7"></span><span class="cardsWithTag" id="none"></span><span class="learnCardsOfPage"></span>';
  const preview = await fill(html, 7);
  expect(preview).toContain('href="#learn/stack/7"');
  expect(LocalParams.getParam('learnpage')).toBeNull();

  const lesson = await fill(html, '7', false, 'PAGE');
  expect(Array.from(parse(lesson).querySelectorAll('li'), (row) => row.textContent.trim())).toEqual(['es 1en 1', 'es 2en 2', en.ListEmpty]);
  expect(lesson).toContain('href="#learn/stack/learnpage/7"');
  expect(JSON.parse(`${LocalParams.getParam('learnpage')}`)).toEqual({ pageId: '7', listOfIds: [1, 2], listOfTags: ['gen_7'] });
  localStorage.clear();
});

it.each([
  // course, on an iPhone → medical terms are offered
  ['en', true, true],
  ['en', false, false],
  ['es', true, false],
])('learning objectives of the course %s, on an iPhone: %j', async (LANGUAGE_ORIGINAL, isPhone, isOffered) => {
  await openTestCourse({ localized: { LANGUAGE_ORIGINAL } });
  CachedVariable.clearCacheAndSetForName('learningObjective', 'exam');
  if (isPhone) vi.stubGlobal('webkit', { messageHandlers: { bridge: {} } });
  const list = parse(await fill('<div><span class="learningObjective"></span></div>'));
  vi.unstubAllGlobals();
  expect(list.querySelector('[data-objective="quemb"]') !== null).toBe(isOffered);
  expect(Array.from(list.querySelectorAll('.selected-list'), ({ textContent }) => textContent.trim())).toEqual([en.objectiveExam]);
});

it('fills every placeholder of the course', async () => {
  await CachedVariable.init();
  const texts = [pages, en, fr].flatMap((file) => Object.values<string>(file));
  // Blocks for other devices count too.
  const filled = parse(await fill(texts.join('').replaceAll('data-type="condition"', ''), 7));
  const empty = new Set(Array.from(filled.querySelectorAll('span[class]:empty'), ({ className }) => className));
  // These have an address in the settings, or nothing to show.
  expect(empty).toEqual(new Set(['btnLikeFaceBookPage', 'htmlVideoTutorial', 'urlZorvSite']));
  expect(vi.mocked(Logger.debug).mock.calls.filter(([text]) => text.includes('placeholder'))).toEqual([]);
  expect(Object.keys(pages).length).toBeGreaterThan(50);
});
