import type { Card } from '../../models/Card';
import { random } from '../../platform/random';
import { CONST } from '../../utils/constants/Constants';
import { CardType } from '../../utils/database/CardType';
import type { StudyMode } from './Face';

/** The cards that a step asks, in their order. A learning stack may hold cards of a type that skips the step. */
export function prepareCardList(cards: readonly Card[], mode: StudyMode, ignoreSteps = 'none'): Card[] {
  const asked = mode === CONST.MODE_WRITE ? cards.filter(({ attributes }) => CardType.isWritingModeEnabledForCard(attributes)) : [...cards];
  // Lessons on pronunciation build up. They are known by the step that they hide.
  const isLesson = ignoreSteps !== 'none' && CardType.isPronunciationProductCardType(asked[0]?.attributes.typeCard);
  return isLesson ? asked : random.shuffled(asked);
}
