import { expect, it } from 'vitest';
import { readLocalized } from '../localization/LocalizedRecord';
import { type Circumstances, languageForCourse } from './languageForCourse';

it.each<[string, string[], Partial<Circumstances>, string]>([
  ['stays where it is offered', ['en', 'fr'], { loaded: 'fr' }, 'fr'],
  ['is the first one where it is not', ['en', 'it'], { loaded: 'fr', saved: 'fr', system: 'it' }, 'en'],
  ['is the one that the course was left in', ['en', 'fr'], { loaded: 'en', saved: 'fr' }, 'fr'],
  ["is the system's after strings of no language", ['en', 'it'], { loaded: 'all', system: 'it' }, 'it'],
  ['is English for an exam', [], { loaded: 'fr', isExam: true }, 'en'],
  ['is the learned one in a monolingual course', [], { loaded: 'fr' }, 'de'],
])('the interface language %s', (_, TRANSLATION_AVAILABLE, given, expected) => {
  const record = readLocalized({ LANGUAGE_ORIGINAL: 'de', TRANSLATION_AVAILABLE });
  expect(languageForCourse(record, { loaded: '', saved: null, system: '', isExam: false, wasMonolingual: false, ...given })).toBe(expected);
});
