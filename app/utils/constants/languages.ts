import { settings } from '../../platform/settings';

/** The courses' own codes: Chinese is "cn" and Japanese "jp", where outside services say "zh" and "ja". */
export const AVAILABLE_LANGUAGES = {
  ENGLISH: 'en',
  FRENCH: 'fr',
  SPANISH: 'es',
  PORTUGUESE: 'pt',
  GERMAN: 'de',
  ITALIAN: 'it',
  RUSSIAN: 'ru',
  CHINESE: 'cn',
  KOREAN: 'ko',
  ARABIC: 'ar',
} as const;

/** The learned language, or the one it is explained in. */
export const LANGUAGE_TYPE = { ORIGINAL: 0, TRANSLATION: 1 } as const;

export const TAETOBA_EN = 'eng';
export const TAETOBA_DE = 'deu';
export const TAETOBA_FR = 'fra';
export const TAETOBA_ES = 'spa';
export const TAETOBA_IT = 'ita';
export const TAETOBA_PT = 'por';
const TAETOBA_CODES = new Map<string, string>([
  ['en', TAETOBA_EN],
  ['de', TAETOBA_DE],
  ['fr', TAETOBA_FR],
  ['es', TAETOBA_ES],
  ['it', TAETOBA_IT],
  ['pt', TAETOBA_PT],
]);
export const getTaetobaLangAbr = (code: string) => TAETOBA_CODES.get(code);
/** For the language of the service's own pages, whose code for French differs. */
export const getTaetobaLangUIAbr = (code: string) => (code === 'fr' ? 'fre' : getTaetobaLangAbr(code));

export const SYNTHESIS_EN = 'en-US';
export const SYNTHESIS_DE = 'de-DE';
export const SYNTHESIS_FR = 'fr-FR';
export const SYNTHESIS_ES = 'es-ES';
export const SYNTHESIS_IT = 'it-IT';
export const SYNTHESIS_PT = 'pt-BR';
export const SYNTHESIS_RU = 'ru-RU';
export const SYNTHESIS_CN = 'zh-CN';
export const SYNTHESIS_JP = 'ja-JP';
export const SYNTHESIS_KO = 'ko-KR';
export const SYNTHESIS_AR = 'ar-XA';
const SPEECH_LOCALES = new Map<string, string>([
  ['en', SYNTHESIS_EN],
  ['de', SYNTHESIS_DE],
  ['fr', SYNTHESIS_FR],
  ['es', SYNTHESIS_ES],
  ['it', SYNTHESIS_IT],
  ['pt', SYNTHESIS_PT],
  ['ru', SYNTHESIS_RU],
  ['cn', SYNTHESIS_CN],
  ['jp', SYNTHESIS_JP],
  ['ko', SYNTHESIS_KO],
  ['ar', SYNTHESIS_AR],
  ...[SYNTHESIS_CN, SYNTHESIS_JP, SYNTHESIS_KO, SYNTHESIS_AR].map((locale): [string, string] => [locale, locale]),
]);
export const getCodeLangSynthesis = (code: string) => SPEECH_LOCALES.get(code);

/** Where the chosen voices are stored: for the interface language, and for the learned one. */
export const getTTSVoiceKey = (locale: string) => `TTS_VOICE_${locale.toUpperCase()}`;
export const getOriginalTTSVoiceKey = (locale: string) => `ORIGINAL_TTS_VOICE_${locale.toUpperCase()}`;

const DICTIONARY_SOURCES = new Map([
  ['cn', 'chinese-'],
  ['zh', 'chinese-'],
  ['ru', 'russian-'],
]);
const DICTIONARY_TARGETS = new Map([
  ['fr', 'french'],
  ['es', 'spanish'],
  ['pt', 'portuguese'],
  ['de', 'german'],
  ['it', 'italian'],
]);
/** Without a closing "/": a search adds one and its word. */
export const getBilingualDictionaryURL = (learned: string, translation: string) =>
  `${settings.dictionaryHost}${DICTIONARY_SOURCES.get(learned) ?? ''}${DICTIONARY_TARGETS.get(translation) ?? 'english'}`;

/** Languages whose code is no country, or another one's. */
const FLAG_COUNTRIES = new Map([
  ['en', 'gb'],
  ['pt', 'br'],
  ['ko', 'kr'],
  ['ar', 'sa'],
]);
const FIRST_REGIONAL_INDICATOR = 0x1f1e6;
export const getUnicodeFlagForLang = (code: string) => {
  const country = (FLAG_COUNTRIES.get(code) ?? code).slice(0, 2).toUpperCase();
  return String.fromCodePoint(...[...country].map((letter) => FIRST_REGIONAL_INDICATOR + letter.charCodeAt(0) - 'A'.charCodeAt(0)));
};
