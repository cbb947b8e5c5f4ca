import type { RowCard } from '../../../templates/commons/RowCard';
import type { Card } from '../../models/Card';
import { Util } from '../../utils/base/Util';

const TEASER_WORDS = 3;

/** Markup is taken away first: a cut through a tag would leave half of it. */
const getFirstWords = (text: string): string => `${Util.cleanCardForWritingMode(text).split(/\s+/).slice(0, TEASER_WORDS).join(' ')}...`;

/** A bonus that is still locked shows only its first words. */
export function toRowCard(card: Card): RowCard {
  const { attributes } = card;
  if (!card.isBonusLocked()) return attributes;
  return { ...attributes, bonusLocked: true, title: getFirstWords(attributes.title ?? attributes.original) };
}
