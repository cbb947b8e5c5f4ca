import { removeHtmlTags } from '../base/text';
import { AND_SIGN, SMALLER_SIGN } from './learnersHtml';

export type Replacement = readonly [found: string, typed: string];

/** What the texts of cards have and keyboards do not, with what is typed instead. */
const signs: Replacement[] = [
  ['’', "'"],
  ['…', '...'],
  ['\u00a0', ' '],
  ['\u202f', ' '],
  ['œ', 'oe'],
  ['Œ', 'OE'],
];

/** The same for the markup between words, which SQL cannot take out as such. */
const markup: Replacement[] = [
  [' <br />', ' '],
  ['<br />', ' '],
  ["<span class='indication'>(", '('],
  [')</span>', ')'],
  ['%20', ' '],
];

/** The text of a card as a keyboard writes it. */
export const asTyped = (html: string): string =>
  signs
    .reduce((text, [found, typed]) => text.replaceAll(found, typed), removeHtmlTags(html))
    .replaceAll(SMALLER_SIGN, '<')
    .replaceAll(AND_SIGN, '&');

/** What has to be replaced in the stored texts before one of them can contain the searched text, which is in capitals. */
export const replacementsFor = (capitals: string): Replacement[] =>
  [...signs, ...markup].filter(([, typed]) => capitals.includes(typed.toUpperCase()));

const quoted = (text: string) => `'${text.replaceAll("'", "''")}'`;

/** Beyond the letters and signs of a plain keyboard. "%" and "<" begin what is encoded and what is markup. */
const HAS_MORE = "GLOB '*[^ -$&-;=-~]*'";

/** The column for a condition. Texts may be stored percent-encoded. Most need no replacement, which takes longer than the search. */
export function replaceInColumn(column: string, replacements: Replacement[]): string {
  if (!replacements.length) return column;
  const replaced = replacements
    .flatMap(([found, typed]) => [found, encodeURI(found)].map((form) => `${quoted(form)}, ${quoted(typed)}`))
    .reduce((sql, change) => `replace(${sql}, ${change})`, column);
  return `CASE WHEN ${column} ${HAS_MORE} THEN ${replaced} ELSE ${column} END`;
}
