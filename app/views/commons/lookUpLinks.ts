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

  pictures: (word: string) => `${settings.webSearchLink}/search?tbm=isch&q=${encode(word)}&safe=active`,

  webSearch: (question: string, language: string) =>
    `${settings.webSearchLink}/search?q=${encode(question).replaceAll('%20', '+')}&hl=${code(language)}`,

  /** `shownIn` is the language of the service's own pages. */
  sentences: (word: string, from: string, to: string, shownIn: string) =>
    `${settings.tatoebaLink}/${CONST.getTaetobaLangUIAbr(shownIn) ?? CONST.TAETOBA_EN}/sentences/search?query=${encode(word)}` +
    `&from=${CONST.getTaetobaLangAbr(from) ?? ''}&to=${CONST.getTaetobaLangAbr(to) ?? ''}`,

  tweets: (word: string) => `${settings.twitterLink}/search?q=%27${encode(word)}%27&src=typd`,

  /** The service has a site of its own for most interface languages. */
  videos: (word: string, shownIn: string) =>
    `${settings.youglishLink.replace('//', ['en', 'ru', 'cn'].includes(shownIn) ? '//' : `//${shownIn}.`)}/search/${encode(word)}`,

  /** For Chinese and Russian. There is none unless `settings.dictionaryHost` is set. */
  bilingualDictionary: (word: string, learned: string, translation: string) =>
    `${CONST.getBilingualDictionaryURL(code(learned), translation)}/${encode(word)}`,
};

export const bilingualDictionaryName = (): string => new URL(settings.dictionaryHost, location.href).hostname.replace(/^www\./, '');
