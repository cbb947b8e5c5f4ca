import type { CardFacts } from '../../app/models/CardFacts';
import { keepFormatting } from '../../app/platform/cleanHtml';

/** A text of a card as a screen may show it with `markup`. What the course wrote there stays whole. */
export const cardHtml = (card: CardFacts, text: string): string => (card.isWrittenByLearner() ? keepFormatting(text) : text);
