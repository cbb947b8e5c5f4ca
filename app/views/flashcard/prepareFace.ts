import type { Card } from '../../models/Card';
import { Util } from '../../utils/base/Util';
import { CONST } from '../../utils/constants/Constants';
import { CardType } from '../../utils/database/CardType';
import type { CardRecord } from '../../utils/database/cardClass';
import { STR } from '../../utils/localization/STR';
import { areTranscriptsShown, recognitionNotice } from '../commons/cardRemarks';
import type { Face, FaceRole, FaceSide, FaceText, StudyMode } from './Face';
import { chooseLayouts, type FaceField, type FaceLayout, isAskedByOriginal, isList } from './faceLayouts';

const { ORIGINAL_TRANSLATION, NOTXTFRONT, PRONUNCIATION_GUIDE, PRONUNCIATION_PAIR, PRONUNCIATION_STRESS, PRONUNCIATION_INTONNATION } =
  CardType.TYPE;
const heardFirst: (string | null)[] = [PRONUNCIATION_PAIR, PRONUNCIATION_STRESS, PRONUNCIATION_INTONNATION, ORIGINAL_TRANSLATION];

/** What a card shows in a step, by its type and by the language in which the learner wants to be asked. */
export function prepareFace(card: Card, mode: StudyMode): Face {
  const { typeCard, moreTxt, linked_card } = card.attributes;
  const isCompared = mode === CONST.MODE_RECORD_COMPARE;
  const isHeardFirst = isCompared || isAskedByOriginal(card, mode) || heardFirst.includes(typeCard);
  const { front, back, imageOn = ['front', 'back'], hasLink } = chooseLayouts(card, mode);
  return {
    mode,
    isHeardFirst,
    canSpeakExample: !!moreTxt && !CardType.isPronunciationProductCardType(typeCard),
    linkedPage: hasLink && linked_card && !CardType.isWrittenByLearner(card.attributes) ? linked_card : undefined,
    front: {
      ...readSide(card, front, 'question'),
      canListen: !isCompared && (isHeardFirst || typeCard === NOTXTFRONT),
      canShowImage: imageOn.includes('front') && !card.isReverse(),
    },
    back: { ...readSide(card, back, 'answer'), canListen: !isCompared, canShowImage: imageOn.includes('back') },
  };
}

/** `main` is the text whose length decides the size of all. */
function readSide({ attributes }: Card, layout: FaceLayout, main: FaceRole): Pick<FaceSide, 'texts' | 'isLong'> {
  const lines = Object.entries(layout) as [FaceRole, FaceField][];
  const texts = lines.map(([role, field]) => ({ role, ...readText(attributes, field) })).filter(({ text }) => text);
  const isPlain = !CardType.isCustomTemplateCardType(attributes.typeCard);
  return { texts, isLong: isPlain && texts.some((one) => one.role === main && isLong(one)) };
}

const fields: Record<FaceField, (card: CardRecord) => string | null | undefined> = {
  original: ({ original }) => original,
  translation: ({ translation }) => translation,
  txtOriginal: ({ moreTxt }) => withoutParagraph(moreTxt),
  txtTranslation: ({ moreTxtTr }) => withoutParagraph(moreTxtTr),
  phon: ({ phon, typeCard }) => (typeCard === PRONUNCIATION_GUIDE || isList(typeCard) ? '' : phon),
  pronounce: () => `${STR.Pronounce}${STR.colon}`,
  recognition: recognitionNotice,
};
const transcripts = { original: 'trans_original', txtOriginal: 'trans_txt_original' } as const;

function readText(card: CardRecord, field: FaceField): Omit<FaceText, 'role'> {
  const text = fields[field](card) ?? '';
  if (field !== 'original' && field !== 'txtOriginal') return { text, isLearned: false };
  return { text, isLearned: true, transcript: hasTranscript(card) ? card[transcripts[field]] : '' };
}

const withoutParagraph = (example: string): string => Util.customTrim(example, '<p>|</p>');

const hasTranscript = ({ typeCard }: CardRecord): boolean =>
  areTranscriptsShown() && typeCard !== ORIGINAL_TRANSLATION && typeCard !== NOTXTFRONT;

/** Counts what the learner sees: no tags, and one character for an entity. */
export function isLong({ text, transcript = '' }: Pick<FaceText, 'text' | 'transcript'>): boolean {
  const visible = Util.removeHtmlTags(text + transcript).replace(/&#?\w+;/g, ' ');
  return visible.length > CONST.LONG_CARD_LENGTH;
}
