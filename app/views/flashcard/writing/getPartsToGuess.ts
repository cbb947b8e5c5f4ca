/** A word to guess, and where it stands in the answer. */
export type Part = { text: string; start: number };

/** Of several synonyms only the first is to be guessed. */
const handleSynonyms = (text: string): string => text.split(/[,/]/, 1)[0]!;

function getAnswerCleanParts(strippedAnswer: string, startIndex: number): Part[] {
  const words = handleSynonyms(strippedAnswer.slice(startIndex)).matchAll(/[^\s?,.!¡]+/g);
  return Array.from(words, ({ 0: text, index }) => ({ text, start: startIndex + index })).filter(
    ({ text }) => !/\([A-Z]{1,2}\)/.test(text),
  );
}

/** The words of the answer that the learner puts together. All the rest is there from the start. */
export function getPartsToGuess(strippedAnswer: string): Part[] {
  const parts = getAnswerCleanParts(strippedAnswer, 0);
  const comma = strippedAnswer.indexOf(',');
  if (parts.length !== 1 || comma !== parts[0]!.text.length) return parts;
  // "hola, buenos días" is one expression, not two synonyms.
  const expression = getAnswerCleanParts(strippedAnswer, comma + 1);
  return expression.length > 1 ? expression : parts;
}
