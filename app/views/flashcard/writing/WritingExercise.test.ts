import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import cardsTsv from '../../../../course/cards.tsv?raw';
import { random } from '../../../platform/random';
import { Localization } from '../../../utils/localization/Localization';
import { readLocalized } from '../../../utils/localization/LocalizedRecord';
import { WritingExercise } from './WritingExercise';

const exercise = (original: string) => new WritingExercise({ original, trans_original: '' });

/** Chooses free keys by their labels. */
function write(one: WritingExercise, ...labels: string[]): void {
  for (const label of labels) one.choose(one.keys.find((key) => key.label === label && !one.isUsed(key))!);
}

const learn = (language: string) => (Localization.LOCALIZED = readLocalized({ LANGUAGE_ORIGINAL: language }));

beforeEach(() => void learn('es'));
afterEach(() => void vi.restoreAllMocks());

it.each([
  // the card → what is there at the start, and how many keys
  ['la maleta', '__ ______', 8],
  ['¿Qué tal?', '____ ___?', 7],
  ['¡Qué rico!', '¡___ ____!', 7],
  ['Ça va&nbsp;? ', '__ __ ?', 4],
  ['Ça va\u00a0?', '__ __ ?', 4],
  ['pequeño(a)', '_______', 7],
  ['el hermano, la hermana', '__ _______, la hermana', 9],
  ['coche, carro', '_____, carro', 5],
  ['hola, buenos días', 'hola, ______ ____', 10],
  ['the (US) bus', '___ (US) ___', 6],
  ['Es mi amiga Carmen.', '__ __ _____ ______.', 15],
  ['¿Dónde está el baño?', '___ ___ ___ ___?', 4],
  ['Necesito desconectar.', '________ ___________.', 19],
  ['soy <br />eres <br />es <br />somos <br />sois <br />son', '___ ___ ___ ___ ___ ___', 6],
  ['(US)', '(US)', 0],
])('"%s" starts as "%s" with %i keys', (original, writtenResult, length) => {
  expect(exercise(original)).toMatchObject({ writtenResult, keys: { length } });
});

it('takes Chinese in its transcription', () => {
  learn('cn');
  expect(new WritingExercise({ original: '你好', trans_original: 'nǐ hǎo' }).writtenResult).toBe('__ ___');
});

it('can be solved for every card of the course', () => {
  const [head, ...rows] = cardsTsv.trimEnd().split('\n');
  const learned = head!.split('\t').indexOf('es');
  const originals = rows.map((row) => row.split('\t')[learned]!).filter(Boolean);
  const unsolved = originals.filter((original) => {
    const one = exercise(original);
    while (one.hint) one.choose(one.hint);
    return !one.isComplete || !one.check();
  });
  expect(originals.length).toBeGreaterThan(500);
  expect(unsolved).toEqual([]);
});

it.each([
  ['hola', 0, 'aloh'],
  ['hola', 0.99, 'aloh'],
  ['hola', 0.5, 'loah'],
  ['aaaa', 0, 'aaaa'],
])('never offers the letters of "%s" in their order: with the chance %f as "%s"', (original, chance, offered) => {
  vi.spyOn(random, 'next').mockReturnValue(chance);
  const labels = exercise(original).keys.map(({ label }) => label);
  expect(labels.join('')).toBe(offered);
});

it('fills the blanks in order, and takes a choice back', () => {
  const one = exercise('la maleta');
  write(one, 'l', 'a', 'm', 'e');
  expect(one.writtenResult).toBe('la me____');
  one.undoLastEdit();
  write(one, 'a', 'l', 'e', 't', 'a');
  expect(one).toMatchObject({ writtenResult: 'la maleta', isComplete: true });
});

it('gives one hint a card, and never the last blank', () => {
  const one = exercise('el gato negro de la casa');
  write(one, 'el');
  one.showHint();
  expect(one).toMatchObject({ writtenResult: 'el gato ___ ___ ___ ___', isHintEnabled: false });

  const other = exercise('sol');
  write(other, 's', 'o');
  expect(other.isHintEnabled).toBe(false);
  other.undoLastEdit();
  expect(other.isHintEnabled).toBe(true);
});

it('keeps the hint while an earlier blank holds what it would give', () => {
  const one = exercise('sol');
  write(one, 'o');
  one.showHint();
  expect(one).toMatchObject({ writtenResult: 'o__', isHintEnabled: true });
});

/** "[extra]" and "{missing}". */
const marked = ({ difference }: WritingExercise): string =>
  difference.map(([kind, text]) => (kind === 0 ? text : kind < 0 ? `[${text}]` : `{${text}}`)).join('');

it.each([
  // the card, what was chosen → the difference to the answer
  ['la maleta', [...'lamaleta'], 'la maleta'],
  ['la maleta', [...'lamatlea'], 'la ma[t]le{t}a'],
  ['la maleta', [...'la'], 'la {maleta}'],
  ['¿Qué tal?', [...'¿Qué'], '¿Qué {tal}?'],
  ['¿Dónde está el baño?', ['¿Dónde', 'está', 'el', 'baño'], '¿Dónde está el baño?'],
  ['¿Dónde está el baño?', ['¿Dónde', 'el', 'está', 'baño'], '¿Dónde [el ]está {el }baño?'],
  ['Quiero un café con leche.', [], '{Quiero un café con leche.}'],
  ['Quiero un café con leche.', ['Quiero', 'un'], 'Quiero un {café con leche.}'],
  ['Hasta luego. ¿Vienes mañana?', ['Hasta', 'luego'], 'Hasta luego. {¿Vienes mañana?}'],
  // The last word has no blank behind it, so it differs from the same word in the middle.
  ['hablar por los codos', ['hablar', 'por'], 'hablar [por]{por los codos}'],
])('%s, written as %j: %s', (original, labels, difference) => {
  const one = exercise(original);
  write(one, ...labels);
  expect([one.check(), marked(one)]).toEqual([difference === original, difference]);
});

it('takes letters and corrections from the keyboard until the answer is checked', () => {
  const one = exercise('el año');
  const type = (...keys: string[]) => {
    for (const key of keys) one.shortcuts()[key]?.({} as KeyboardEvent);
  };
  type('e', 'e', 'l', ' ', 'a', 'n', 'o', 'Backspace', 'ñ');
  expect(one.writtenResult).toBe('el añ_');
  one.check();
  type('o', 'Delete');
  expect(one.writtenResult).toBe('el añ_');
  expect(Object.keys(exercise('¿Dónde está el baño?').shortcuts())).toEqual([' ', 'Backspace', 'Delete']);
});
