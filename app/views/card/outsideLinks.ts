import { settings } from '../../platform/settings';
import { Util } from '../../utils/base/Util';
import { CardType } from '../../utils/database/CardType';
import type { CardRecord } from '../../utils/database/cardClass';
import { learnersHtml } from '../../utils/database/learnersHtml';
import { Localization } from '../../utils/localization/Localization';
import { STR } from '../../utils/localization/STR';
import { DynSTR } from '../../utils/placeholders/DynSTR';
import { bilingualDictionaryName, lookUpLinks } from '../commons/lookUpLinks';

/** `needsSystemBrowser`: the page does not belong in the browser inside the app. */
export type OutsideLink = { name: string; line: string; picture: string; address: string; needsSystemBrowser?: boolean };

/** The word of a card's text that can be looked up. A sentence has none. */
export function getWord(textHtml: string): string {
  const [start = ''] = Util.removeHtml(textHtml).split(/[,/.([]/);
  const word = start.trim().replaceAll('\n', ' ').replace('!', '').replace('?', '').replace('@', '');
  return word.split(' ').length <= 2 ? word : '';
}

const link = (name: string, line: string, picture: string, address: string): OutsideLink => ({ name, line, picture, address });
const wordReference = (line: string, address: string) => link(STR.wordReference, line, 'wordref.png', address);

const sentences = (word: string, from: string, to: string) =>
  Localization.isTatoebaSupported() &&
  link(STR.taetoba, STR.taetobaDesc, 'tateoba.png', lookUpLinks.sentences(word, from, to, DynSTR.get_translationLngCode()));

function pronunciation(word: string, language: string): OutsideLink {
  const address = lookUpLinks.webSearch(`${STR.labelGooglePronunciation.toLowerCase()} ${word}`, language);
  return link(STR.googlePronunciation, `${STR.labelGooglePronunciation} ${word}`, 'pronounce.png', address);
}

/** Where the details of a card lead for its word. */
export function linksOfCard(card: CardRecord): OutsideLink[] {
  const word = getWord(card.original);
  if (!word) return [];
  const entry = Util.cleanWordForDictionary(word);
  const [learned, own] = [DynSTR.get_originalLngCode(), DynSTR.get_translationLngCode()];
  const lower = word.toLowerCase();
  return [
    { ...link(STR.googleImages, STR.googleImagesDesc, 'google.svg', lookUpLinks.pictures(word)), needsSystemBrowser: true },
    Localization.isWordReferenceAvailable(own) && wordReference(STR.wordReferenceDesc, lookUpLinks.wordReference(lower, learned, own)),
    !!settings.dictionaryHost &&
      Localization.isBilingualDictionaryAvailable() &&
      link(bilingualDictionaryName(), STR.wordReferenceDesc, 'dictLogo.png', lookUpLinks.bilingualDictionary(lower, learned, own)),
    CardType.isMonoLingualCard(card) && wordReference(STR.dictionaryReferenceDesc, lookUpLinks.definition(entry.toLowerCase())),
    sentences(word, learned, own),
    link(STR.twitter, STR.twitterDesc, 'twitter.png', lookUpLinks.tweets(word)),
    learned === 'en' && link(STR.youglish, STR.youglishDesc, 'logo_yg1.png', lookUpLinks.videos(word, own)),
    pronunciation(entry, learned),
  ].filter((one) => one !== false);
}

/** What helps the learner who has typed one word into a side of a card. */
export function linksWhileTyping(text: string, isTranslation: boolean, isMonolingual: boolean): OutsideLink[] {
  const word = Util.isSingleWord(text) && getWord(learnersHtml(text));
  if (!word) return [];
  const [learned, own] = [DynSTR.get_originalLngCode(), DynSTR.get_translationLngCode()];
  const [from, to] = isTranslation ? [own, learned] : [learned, own];
  return [
    wordReference(STR.wordReferenceDesc, lookUpLinks.definition(word.toLowerCase())),
    sentences(word, from, to),
    !isMonolingual && link('Google Translate', `${STR.Translate} ${word}`, 'translate.png', lookUpLinks.translator(word, from, to)),
    pronunciation(word, from),
  ].filter((one) => one !== false);
}
