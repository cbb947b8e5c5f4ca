import { expect, it, vi } from 'vitest';
import { Card } from '../../models/Card';
import { random } from '../../platform/random';
import { cardClass } from '../../utils/database/cardClass';
import type { StudyMode } from './Face';
import { prepareCardList } from './prepareCardList';

it.each<[string, StudyMode, string | undefined, string]>([
  // types of the cards, step, hidden steps → their order when the draw turns lists round
  ['A B C', 'learnTO', undefined, 'C B A'],
  ['PRONPAIR B C', 'learnTO', '3', 'PRONPAIR B C'],
  ['PRONPAIR B C', 'learnTO', 'none', 'C B PRONPAIR'],
  ['A PRONPAIR C', 'learnTO', '3', 'C PRONPAIR A'],
  ['PRONPAIR B ORIG-TRANS CONJ_LONG E', 'writing', '3', 'E B'],
  ['PRONPAIR ORIG-TRANS', 'writing', undefined, ''],
  ['PRONPAIR ORIG-TRANS', 'review', undefined, 'ORIG-TRANS PRONPAIR'],
])('%s in %s, hidden: %s', (types, mode, ignoreSteps, expected) => {
  vi.spyOn(random, 'next').mockReturnValue(0.999);
  const cards = types.split(' ').map((typeCard, id) => new Card({ ...cardClass, id, typeCard }));
  const asked = prepareCardList(cards, mode, ignoreSteps);
  expect(asked.map(({ attributes }) => attributes.typeCard).join(' ')).toBe(expected);
});
