import { type Diff, diff, diffCharsToLines, diffCleanupEfficiency } from 'diff-match-patch-es';

/** Up to and with the next blank, or the question mark before it. The last unit takes all that is left. */
const WORD_UNITS = /(?=.* )[^ ?]*[ ?]|.+/gs;

/** What is extra in the given text, and what it lacks. */
export function getLetterDiff(given: string, expected: string): Diff[] {
  const diffs = diff(given, expected, {}, false);
  diffCleanupEfficiency(diffs);
  return diffs;
}

/** The same by whole words: each different word stands as one character while the texts are compared. */
export function getWordDiff(given: string, expected: string): Diff[] {
  const units = ['']; // So that no unit becomes the character 0
  const toCharacter = (unit: string) => {
    if (!units.includes(unit)) units.push(unit);
    return String.fromCharCode(units.indexOf(unit));
  };
  const diffs = diff(given.replace(WORD_UNITS, toCharacter), expected.replace(WORD_UNITS, toCharacter), {}, false);
  diffCharsToLines(diffs, units);
  return diffs;
}
