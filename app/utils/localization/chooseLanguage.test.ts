/*
 * Runs the choice of the start language as a table of cases, with no page or device behind it.
 * `choose` builds a record from the offered languages and fills in the wishes that a row leaves
 * out, so each row names just what matters to it. Where the last value is undefined, nothing is to
 * be kept: there was no choice to make, or the saved one still holds.
 */
import { expect, it } from 'vitest';
import { chooseLanguage } from './chooseLanguage';
import { readLocalized } from './LocalizedRecord';

const nothing = { saved: null, address: '', system: '' };
const choose = (offered: string[], wishes: Partial<typeof nothing | { saved: string }>, place = {}, record = {}) =>
  chooseLanguage(readLocalized({ LANGUAGE_ORIGINAL: 'es', TRANSLATION_AVAILABLE: offered, ...record }), { ...nothing, ...wishes }, place);

/**
 * `fr` comes first and `en` third, so a fallback to the first language and one to English give
 * different results.
 */
const many = ['fr', 'it', 'en', 'pt'];
/**
 * With this flag the saved choice and the address decide, and the system's language is not asked.
 */
const frame = { isWebPlatform: true };

it.each([
  // offered, wishes, place → loaded, kept for the next start
  ['a monolingual course speaks its own language', [], { system: 'fr' }, {}, 'es', undefined],
  ['one language leaves no choice', ['de'], { system: 'fr', saved: 'fr' }, {}, 'de', undefined],
  ['the first start follows the system', many, { system: 'it' }, {}, 'it', 'it'],
  ['English when the system speaks another language', many, { system: 'ja' }, {}, 'en', 'en'],
  ['the first one when English is missing too', ['fr', 'it'], { system: 'ja' }, {}, 'fr', 'fr'],
  ['no system language', many, {}, {}, 'fr', 'fr'],
  ['the earlier choice goes before the system', many, { saved: 'pt', system: 'it' }, {}, 'pt', undefined],
  ['an earlier choice that the course lacks', many, { saved: 'es', system: 'it' }, {}, 'fr', 'fr'],
  ['the address asks', many, { address: 'it', system: 'fr' }, {}, 'it', 'it'],
  ['the companion site writes pt-br', many, { address: 'pt-br' }, frame, 'pt', 'pt'],
  ['the earlier choice goes before the address', many, { saved: 'fr', address: 'it' }, frame, 'fr', 'fr'],
  ['the address asks for something else than a language', many, { address: '../x' }, {}, 'en', 'en'],
])('%s', (_, offered, wishes, place, load, save) => {
  expect(choose(offered, wishes, place)).toEqual({ load, save });
});

it("the English container on iOS loads the course's own table", () => {
  const container = { LANGUAGE_ORIGINAL: 'en', CONTAINER_APP: true };
  // `ja` is not offered, so the container rule is reached. The loaded table and the kept code
  // differ: the next start needs a language code.
  expect(choose(many, { system: 'ja' }, { isIOS: true }, container)).toEqual({ load: 'all', save: 'en' });
  expect(choose(many, { system: 'ja' }, {}, container)).toEqual({ load: 'en', save: 'en' });
});
