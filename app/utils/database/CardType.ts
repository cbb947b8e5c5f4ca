import { isWebAddress } from '../../platform/openOutside';
import { Logger } from '../base/Logger';
import { CONST } from '../constants/Constants';
import { Localization } from '../localization/Localization';
import type { CardRecord } from './cardClass';
import { USER_ID_DELIMITER } from './schema';

/** A card record or any part of one. */
type Attributes = Partial<CardRecord>;

const TYPE = {
  PRONUNCIATION_GUIDE: 'PRONGUIDE',
  PRONUNCIATION_PAIR: 'PRONPAIR',
  PRONUNCIATION_STRESS: 'PRONSTRESS',
  PRONUNCIATION_INTONNATION: 'PRONINTON',
  PRONUNCIATION_SPELL: 'PRONSPELL',
  PRONUNCIATION_CONTRACTION: 'PRONCONTRAC',
  PRONUNCIATION_WORD_CONTRACTION: 'PRONWORDCON',
  /** Shown from the learned language, to be recognised. */
  ORIGINAL_TRANSLATION: 'ORIG-TRANS',
  /** The front has the translation and the sound, without the text in the learned language. */
  NOTXTFRONT: 'NOTXTFRONT',
  PAGE: 'PAGE',
  /** Without header and title. */
  PAGE_FULL: 'PAGE_FULL',
  /** Its cards come from placeholders in its body. */
  PAGE_GENERATOR: 'PAGE_GEN',
  MONOLINGUAL: 'MONO',
  PACK: 'PACK',
  STRING: 'STR',
  LONG_CONJUGATION: 'CONJ_LONG',
  CONJUGATION: 'CONJ',
  /** Without a recording, such as the end card of a dialog. */
  NO_SOUND: 'NOSOUND',
} as const;

type TypeCode = string | null | undefined;

const pronunciationTypes: TypeCode[] = Object.values(TYPE).filter((type) => type.startsWith('PRON'));
const pageTypes: TypeCode[] = [TYPE.PAGE, TYPE.PAGE_GENERATOR, TYPE.PAGE_FULL];

const isPronunciationProductCardType = (type: TypeCode): boolean => pronunciationTypes.includes(type);
const isNeverWritten = (type: TypeCode): boolean => isPronunciationProductCardType(type) || type === TYPE.ORIGINAL_TRANSLATION;

const isCustomTemplateCardType = (type: TypeCode): boolean => isNeverWritten(type) || type === TYPE.NOTXTFRONT;
const isCardPage = (type: TypeCode): boolean => pageTypes.includes(type);

const getValidLearningStepsForCardType = (type: string): number[] => (isNeverWritten(type.toUpperCase()) ? [1, 2, 4] : [1, 2, 3, 4]);

function getNonValidLearningStepsForCardType(type: string): number[] {
  const code = type.toUpperCase();
  return isNeverWritten(code) || code === TYPE.LONG_CONJUGATION ? [3] : [];
}

const isLearningModeAvailableForCardType = (mode: string, type?: TypeCode): boolean =>
  mode !== CONST.MODE_WRITE || !isNeverWritten(type?.toUpperCase());

const isWritingModeEnabledForCard = ({ typeCard }: Attributes): boolean => !isNeverWritten(typeCard) && typeCard !== TYPE.LONG_CONJUGATION;

const isMonoLingualCard = ({ typeCard }: Pick<Attributes, 'typeCard'>): boolean =>
  typeCard === TYPE.MONOLINGUAL && Localization.isMonoLingual();

const isUserCreatedCard = ({ id }: { id?: number | string | null }): boolean => Number.parseInt(`${id}`, 10) > USER_ID_DELIMITER;

/** A card that the learner has made or changed is linked to itself. */
const isWrittenByLearner = ({ id, linked_card }: Pick<Attributes, 'id' | 'linked_card'>): boolean => linked_card === `${id}`;

/** Some monolingual cards, such as quotes, have only a front. */
const canBeAddedToLearningStack = (card: Attributes): boolean =>
  isMonoLingualCard(card) ? !!card.translation : !isCardPage(card.typeCard);

const isTagsContains = ({ tags }: Attributes, wanted: readonly string[]): boolean =>
  !!tags && tags.split(',').some((tag) => wanted.includes(tag));

/** A card that the learner unlocks by progress. */
const isBonus = (card: Attributes): boolean => isTagsContains(card, ['mem', 'mature']);

const isHiddenPage = (card: Attributes): boolean => isCardPage(card.typeCard) && isTagsContains(card, [CONST.HIDDEN_PAGE_TAG]);

/** Changes the record: the card font shows a non-breaking space without any width. */
function cleanSpace(card: Attributes): void {
  for (const field of ['moreTxt', 'moreTxtTr', 'original', 'translation'] as const)
    if (card[field]) card[field] = card[field].replaceAll('&nbsp;', ' ');
}

/** The credit of an image as markup: a link to its source. Null when the card names none. */
function getLicenceLink(licence?: string | null): string | null {
  if (!licence || licence === 'null') return null;
  if (!licence.trimStart().startsWith('{')) return /<a\s/i.test(licence) ? reduceToLink(licence) : creditLink(licence, '');
  const credit = readCredit(licence);
  if (!credit) return null;
  if (credit.user && credit.url) return creditLink(credit.user, credit.url);
  if (credit.raw) return reduceToLink(credit.raw);
  Logger.error(`Unknown license format: ${licence}`);
  return '';
}

function readCredit(json: string): { user?: string; url?: string; raw?: string } | null {
  try {
    return JSON.parse(json);
  } catch {
    return null;
  }
}

/** Credits come from outside: only their text and an address on the web get into the page. */
function creditLink(text: string, address: string): string {
  const credit = document.createElement(isWebAddress(address) ? 'a' : 'span');
  credit.textContent = text;
  if (isWebAddress(address)) {
    credit.className = 'licenseLnk';
    credit.setAttribute('href', address);
  }
  return credit.outerHTML;
}

function reduceToLink(html: string): string {
  const { body } = new DOMParser().parseFromString(html, 'text/html');
  const link = body.querySelector('a');
  return creditLink((link ?? body).textContent, link?.getAttribute('href') ?? '');
}

/** What depends on a card's type or tags alone. */
export const CardType = {
  userCardDelimiterId: USER_ID_DELIMITER,
  TYPE,
  getValidLearningStepsForCardType,
  getNonValidLearningStepsForCardType,
  isLearningModeAvailableForCardType,
  isCustomTemplateCardType,
  isPronunciationProductCardType,
  isMonoLingualCard,
  isUserCreatedCard,
  isWrittenByLearner,
  canBeAddedToLearningStack,
  isWritingModeEnabledForCard,
  getLicenceLink,
  isTagsContains,
  isBonus,
  isCardPage,
  isHiddenPage,
  cleanSpace,
};
