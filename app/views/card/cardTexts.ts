import type { CardRecord } from '../../utils/database/cardClass';

export type CardTexts = Pick<CardRecord, 'original' | 'translation' | 'moreTxt' | 'moreTxtTr'>;

/** A note on a word, such as its gender. The group is its text. */
export const INDICATION = /<span class=['"]indication['"]>(.*?)<\/span>/s;

const withLineBreaks = (text: string): string => text.replace(/<br\s*\/?>/gi, '\n');
const withBreakTags = (text: string): string => text.replace(/\r\n?|\n/g, '<br />');

const convert =
  (change: (text: string) => string) =>
  ({ original, translation, moreTxt, moreTxtTr }: CardTexts): CardTexts => ({
    original: change(original),
    translation: change(translation),
    moreTxt: change(moreTxt),
    moreTxtTr: change(moreTxtTr),
  });

/** The texts of a card as fields show them, and back. */
export const toFields = convert(withLineBreaks);
export const fromFields = convert(withBreakTags);

/** Blanks count as text. */
export const hasBothSides = ({ original, translation }: CardTexts): boolean => !!original && !!translation;
