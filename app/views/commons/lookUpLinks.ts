import { settings } from '../../platform/settings';
import { CONST } from '../../utils/constants/Constants';

const WORLD_CODES: Partial<Record<string, string>> = { cn: 'zh', jp: 'ja' };

/** Two of the app's language codes are its own. */
const code = (language: string): string => WORLD_CODES[language] ?? language;
const encode = encodeURIComponent;

/** Where outside services show a word. Languages are the app's codes, the word is plain text. */
export const lookUpLinks = {
  wordReference: (word: string, from: string, to: string) => `${settings.wordReferenceLink}/${code(from)}${code(to)}/${encode(word)}`,

  /** Explains the word in its own language. */
  definition: (word: string) => `${settings.wordReferenceLink}/definition/${encode(word)}`,

  wiktionary: (word: string, edition: string) => `${settings.wiktionaryLink.replace('{LANGUAGE}', code(edition))}/wiki/${encode(word)}`,

  translator: (word: string, from: string, to: string) =>
    `${settings.translatorLink}/?langpair=${code(from)}%7C${code(to)}&text=${encode(word)}`,

  /** For Chinese and Russian. There is none unless `settings.dictionaryHost` is set. */
  bilingualDictionary: (word: string, learned: string, translation: string) =>
    `${CONST.getBilingualDictionaryURL(code(learned), translation)}/${encode(word)}`,
};
