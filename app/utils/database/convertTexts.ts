import type { CardTexts } from './cardClass';

/** Answers a function that changes each text of a card in the same way. */
export const convertTexts =
  (change: (text: string) => string) =>
  ({ original, translation, moreTxt, moreTxtTr }: CardTexts): CardTexts => ({
    original: change(original),
    translation: change(translation),
    moreTxt: change(moreTxt),
    moreTxtTr: change(moreTxtTr),
  });
