import type { Card } from '../../models/Card';
import { CONST } from '../../utils/constants/Constants';
import { CardType } from '../../utils/database/CardType';
import type { FaceRole, StudyMode } from './Face';

export type FaceField = 'original' | 'translation' | 'txtOriginal' | 'txtTranslation' | 'phon' | 'pronounce' | 'recognition';

/** What stands on a side, in that order. */
export type FaceLayout = Partial<Record<FaceRole, FaceField>>;
type Layouts = {
  front: FaceLayout;
  back: FaceLayout;
  /** Where the picture may stand, if not on both sides. */
  imageOn?: ('front' | 'back')[];
  /** The back leads to the card's linked page, if it has one. */
  hasLink?: boolean;
};

const byTranslation: Layouts = {
  front: { question: 'translation', more: 'txtTranslation' },
  back: { question: 'translation', answer: 'original', phon: 'phon', example: 'txtOriginal', more: 'txtTranslation' },
};
const byOriginal: Layouts = {
  front: { question: 'original', more: 'txtOriginal' },
  back: { question: 'original', answer: 'translation', phon: 'phon', example: 'txtTranslation', more: 'txtOriginal' },
};

/** In a monolingual course the translation is a definition, and there is one example. */
const byWord: Layouts = {
  front: { question: 'original' },
  back: { question: 'original', answer: 'translation', phon: 'phon', example: 'txtOriginal' },
};
const byDefinition: Layouts = {
  front: { question: 'translation' },
  back: { question: 'translation', answer: 'original', phon: 'phon', example: 'txtOriginal' },
};

/** `compared` is the back in the step in which learners compare their voice. */
type Family = Layouts & { compared: FaceLayout; hasLinkWhenCompared?: boolean };

const explained: FaceLayout = { question: 'translation', answer: 'original', example: 'txtTranslation' };
const compared: FaceLayout = { answer: 'original', question: 'translation', example: 'txtTranslation' };
const comparedWithExample: FaceLayout = { ...compared, more: 'txtOriginal' };
const recognised: FaceLayout = {
  answer: 'original',
  example: 'txtOriginal',
  phon: 'phon',
  question: 'translation',
  more: 'txtTranslation',
};

const spelled: Family = { front: { answer: 'txtOriginal' }, back: explained, compared, imageOn: [], hasLinkWhenCompared: true };
const heard: Family = { ...spelled, imageOn: ['back'], hasLink: true };
const families: Partial<Record<string, Family>> = {
  PRONGUIDE: {
    front: { question: 'pronounce', answer: 'original' },
    back: { ...explained, more: 'txtOriginal' },
    compared: comparedWithExample,
    imageOn: ['back'],
  },
  PRONPAIR: heard,
  PRONSTRESS: heard,
  PRONSPELL: spelled,
  PRONCONTRAC: spelled,
  PRONWORDCON: spelled,
  PRONINTON: { ...spelled, front: { question: 'original', answer: 'txtOriginal' }, hasLinkWhenCompared: false },
  'ORIG-TRANS': {
    front: { answer: 'original', example: 'txtOriginal', notice: 'recognition' },
    back: recognised,
    compared: comparedWithExample,
  },
  NOTXTFRONT: { front: { answer: 'translation' }, back: recognised, compared: comparedWithExample },
};

/** Long lists, to which an example or the pronunciation adds nothing. */
export const isList = (typeCard: string | null): boolean => typeCard === CardType.TYPE.CONJUGATION || typeCard === 'GENERATED_RECAP';

export const isGraded = (mode: StudyMode): boolean => mode === CONST.MODE_EVALUATION || mode === CONST.MODE_REVIEW;

/** Conjugations are always asked by their translation. */
export const isAskedByOriginal = (card: Card, mode: StudyMode): boolean =>
  card.isReverse() && isGraded(mode) && card.attributes.typeCard !== CardType.TYPE.CONJUGATION;

export function chooseLayouts(card: Card, mode: StudyMode): Layouts {
  const { typeCard } = card.attributes;
  const isCompared = mode === CONST.MODE_RECORD_COMPARE;
  const family = families[typeCard ?? ''];
  if (family) return isCompared ? { front: {}, back: family.compared, hasLink: family.hasLinkWhenCompared } : family;
  const { front, back } = chooseOrder(card, mode);
  if (isCompared) return { front: {}, back };
  const hasExample = card.isShowExampleOnFront() && !isList(typeCard);
  return { front: hasExample ? front : { question: front.question }, back };
}

function chooseOrder(card: Card, mode: StudyMode): Layouts {
  if (CardType.isMonoLingualCard(card.attributes)) return mode === CONST.MODE_WRITE ? byDefinition : byWord;
  return isAskedByOriginal(card, mode) ? byOriginal : byTranslation;
}
