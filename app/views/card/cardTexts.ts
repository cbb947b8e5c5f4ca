import type { CardTexts } from '../../utils/database/cardClass';
import { convertTexts } from '../../utils/database/convertTexts';

/** A note on a word, such as its gender. The group is its text. */
export const INDICATION = /<span class=['"]indication['"]>(.*?)<\/span>/s;

const withLineBreaks = (text: string): string => text.replace(/<br\s*\/?>/gi, '\n');
const withBreakTags = (text: string): string => text.replace(/\r\n?|\n/g, '<br />');

/** The texts of a card as fields show them, and back. */
export const toFields = convertTexts(withLineBreaks);
export const fromFields = convertTexts(withBreakTags);

/** Blanks count as text. */
export const hasBothSides = ({ original, translation }: CardTexts): boolean => !!original && !!translation;
