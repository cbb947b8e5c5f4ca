/** Stand for "<b>" and "</b>" while a text is cleaned. Private characters do not occur in card texts. */
const BOLD = '\ue000';
const BOLD_END = '\ue001';

export const charsWithAccents = 'ÀÁÂÃÄÅàáâãäåÒÓÔÕÖØòóôõöøÈÉÊËèéêëðÇçÐÌÍÎÏìíîïÙÚÛÜùúûüÑñŠšŸÿýŽž';
const ACCENTED = new RegExp(`[${charsWithAccents}]`, 'g');

/** Every tag, also one that runs over several lines. */
const TAG = /<[^>]*>/g;
const LINE_BREAK = /\s*<br\s*\/?>\s*/gi;

const EMAIL = /^(?:[^<>()[\]\\.,;:@"\s]+(?:\.[^<>()[\]\\.,;:@"\s]+)*|"[^"]+")@(?:\[\d{1,3}(?:\.\d{1,3}){3}\]|(?:[a-z\d-]+\.)+[a-z]{2,})$/i;

export type CleaningOptions = {
  removeBrackets?: boolean;
  /** Of the groups in brackets, one or two capitals stay: "(US)". */
  leaveLanguageCodes?: boolean;
  removeSlashes?: boolean;
  /** The bold tags go too. */
  isWritingMode?: boolean;
};

/** Where a text becomes one line, its words stay apart. */
export const breaksToBlanks = (html: string): string => html.replace(LINE_BREAK, ' ');

export const removeHtmlTags = (text: string | null | undefined): string => breaksToBlanks(text ?? '').replace(TAG, '');

// Both take what they are given as plain text: a "$" in the replacement stands for itself.
export const replaceAllOccurrences = (text: string, find: string, replacement: string): string => text.replaceAll(find, () => replacement);
export const replaceHtmlOrContent = (text: string, search: string, replacement: string): string => text.replace(search, () => replacement);

/** Takes the groups in brackets away from the inside out, those with fewer characters than the minimum excepted. */
export function removeEverythingBetweenBrackets(text: string, minCharacters = 0): string {
  const group = new RegExp(`\\([^()]{${minCharacters},}\\)`, 'g');
  const shorter = text.replace(group, '');
  return shorter === text ? text : removeEverythingBetweenBrackets(shorter, minCharacters);
}

const removeBracketGroups = (text: string, leaveLanguageCodes = false) =>
  leaveLanguageCodes
    ? removeEverythingBetweenBrackets(text, 3).replace(/\((?![A-Z]{1,2}\))[^()]{1,2}\)/g, '')
    : removeEverythingBetweenBrackets(text);

/** A card's text for display: bold tags stay, all other markup goes. */
export function cleanCard(text: string | null | undefined, options: CleaningOptions = {}): string {
  let clean = removeHtmlTags(text?.replaceAll('<b>', BOLD).replaceAll('</b>', BOLD_END));
  clean = clean.replace(/-?&[a-z]{2,};-?/gi, ' ');
  if (options.removeBrackets) clean = removeBracketGroups(clean, options.leaveLanguageCodes);
  if (options.removeSlashes) clean = clean.replaceAll('/', '');
  const [bold, boldEnd] = options.isWritingMode ? ['', ''] : ['<b>', '</b>'];
  return clean.replaceAll(BOLD, bold).replaceAll(BOLD_END, boldEnd).trim();
}

/** What the learner is expected to write. */
export const cleanCardForWritingMode = (text: string | null | undefined, options: CleaningOptions = {}): string =>
  cleanCard(text, { ...options, isWritingMode: true });

/** Trims the text and takes the pattern away from its start and end. In the pattern, "|" parts the start from the end. */
export function customTrim(text: string, pattern: string, flags = 'g'): string {
  if ([text, pattern, flags].some((one) => typeof one !== 'string')) throw new TypeError('argument must be string');
  const [unknownFlags] = /[^gi]+/.exec(flags) ?? [];
  if (unknownFlags) throw new TypeError(`Invalid flags supplied '${unknownFlags}'`);
  const literal = pattern.replace(/[[\](){}?*+^$\\.-]/g, '\\$&');
  return text.trim().replace(new RegExp(`^${literal}$`, flags), '');
}

/** Dictionaries list English verbs without "to". */
export const cleanWordForDictionary = (word: string): string => word.replace(/^to /, '');

export const isSingleWord = (word: string): boolean => word !== '' && !word.trim().includes(' ');

/** Each accented letter becomes "_", which stands for any one character in an SQL LIKE. */
export function normalizeAccentsForSearch(word: string) {
  const normalized_word = word.replace(ACCENTED, '_');
  return { normalized_word, has_accents: normalized_word !== word };
}

export const isValidEmail = (text: string): boolean => EMAIL.test(text);

/** The id in any of the address forms of a video, short ones and embedded players included. */
export function getYoutubeVideoId(url: string): string | null {
  const id = /.*(?:youtu.be\/|v\/|u\/\w\/|embed\/|watch\?v=|&v=)([^#&?]*)/.exec(url)?.[1];
  return id?.length === 11 ? id : null;
}
