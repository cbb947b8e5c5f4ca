import { beforeEach, expect, it } from 'vitest';
import type { CardMode, CardState } from '../utils/constants/cards';
import { addProgress } from '../utils/database/dao/testProgress';
import { openTestCourse } from '../utils/database/testCourse';
import { SRS } from '../utils/learning/SRS';
import { CachedVariable } from '../utils/variables/CachedVariable';
import { Card } from './Card';

const load = async (id: number) => (await Card.load(id))!;

const setReverse = (isEnabled: boolean | null, level: string | null = null) => {
  CachedVariable.clearCacheAndSetForName('reverseLearningEnabled', isEnabled);
  CachedVariable.clearCacheAndSetForName('changeDirectionFromLevel', level);
};
beforeEach(() => setReverse(null));

it('stores the times of the training steps with the first graded answer', async () => {
  await openTestCourse({ cards: [{}] });
  const card = await load(1);
  for (const seconds of [5, 7]) {
    card.attributes.thinkingTime = seconds;
    SRS.updateCardInLearningMode(card.attributes);
  }
  expect((await load(1)).attributes).toMatchObject({ reviewTime: 0 });
  await card.answer(3, 4);
  expect((await load(1)).attributes).toMatchObject({ thinkingTime: 4, reviewTime: 16, reps: 1, type: 1 });
});

it('has changed by the time it says so', async () => {
  await openTestCourse({ cards: [{}] });
  const card = await load(1);
  const seen: number[] = [];
  card.on('change', () => seen.push(card.attributes.reps));
  await Promise.all([card.answer(1, 0), card.answer(3, 0)]);
  expect(seen.at(-1)).toBe(2);
  expect(card.attributes).toMatchObject({ noCount: 1, yesCount: 1, card_stat_id: 1 });
});

it.each<[number, CardMode | undefined, CardState, number]>([
  // stored before, where the learner taps → state shown, stored after
  [-1000, undefined, 'is-tolearn', -11],
  [-11, undefined, 'is-nolearn', -50],
  [-50, undefined, 'is-normal', -1000],
  [1, undefined, 'is-learning', 1],
  [-50, 'explore', 'is-normal', -1000],
  [0, 'explore', 'is-learning', 0],
  [0, 'details', 'is-nolearn', -50],
  [-1000, 'details', 'is-tolearn', -11],
  [-1000, 'learningstack', 'is-normal', -1000],
  [-11, 'learningstack', 'is-nolearn', -50],
  [-50, 'learningstack', 'is-tolearn', -11],
  [1, 'explore_remove_from_review', 'is-nolearn', -50],
  [-50, 'explore_remove_from_review', 'is-learning', 2],
])('moves a card from %i on, mode %s: "%s"', async (tState, mode, state, type) => {
  await openTestCourse({ cards: [{}] });
  await addProgress([1], { tState, interval: 9 });
  const card = await load(1);
  expect(await card.changeState(card.state, mode)).toBe(state);
  expect((await load(1)).attributes).toMatchObject({ type, interval: 9 });
});

it.each<[number, CardMode | undefined, number]>([
  [-1000, undefined, -50],
  [1, undefined, 1],
  [1, 'explore_remove_from_review', -50],
])('gives a card of a list, stored as %i, the state of the list, mode %s', async (tState, mode, type) => {
  await openTestCourse({ cards: [{}] });
  await addProgress([1], { tState });
  await (await load(1)).setSoftState('is-nolearn', mode);
  expect((await load(1)).attributes.type).toBe(type);
});

it('keeps no progress with a page', async () => {
  await openTestCourse({ cards: [{ typeCard: 'PAGE' }] });
  const page = await load(1);
  expect(await page.changeState('is-normal')).toBe('is-normal');
  await page.setSoftState('is-tolearn');
  await page.updateFavouriteState(true);
  expect((await load(1)).attributes).not.toHaveProperty('card_stat_id');
});

it('takes over what the learner did in its details, and keeps the times of the session', async () => {
  await openTestCourse({ cards: [{}] });
  const [inSession, inDetails] = [await load(1), await load(1)];
  Object.assign(inSession.attributes, { reviewTime: 12, autoSelected: true });
  await inDetails.updateFavouriteState(true);
  await inDetails.changeState('is-tolearn', 'details');
  await inDetails.saveContent({ translation: 'mine' });
  await inSession.reload();
  expect(inSession.state).toBe('is-nolearn');
  const taken = { favourite: 1, card_stat_id: 1, translation: 'mine', linked_card: '1' };
  expect(inSession.attributes).toMatchObject({ ...taken, reviewTime: 12, autoSelected: true });
});

it('becomes a card of the learner', async () => {
  await openTestCourse();
  const card = await Card.create({ original: 'hola', translation: 'hi' });
  expect((await load(card.id)).attributes).toMatchObject({ original: 'hola', category: 'userCat_800', type: -11 });
  expect([card.isCreatedByUser(), card.isModifiedByUser()]).toEqual([true, true]);
});

it.each([
  // enabled, from level → question of a card of level 19, and of one of level 20
  [null, null, ['en 1', 'en 2']],
  [false, '0', ['en 1', 'en 2']],
  [true, null, ['en 1', 'es 2']],
  [true, '19', ['es 1', 'es 2']],
  [true, '-1', ['en 1', 'en 2']],
])('asks in the learned language, enabled: %s, from level: %s', async (isEnabled, level, questions) => {
  await openTestCourse({ cards: [{ level: 19 }, { level: 20 }] });
  setReverse(isEnabled, level);
  const cards = [await load(1), await load(2)];
  expect(cards.map((card) => card.getQuestion().text)).toEqual(questions);
  expect(cards.map((card) => card.getAnswer().text)).not.toEqual(questions);
});

it('asks in the only language of a monolingual course', async () => {
  await openTestCourse({ cards: [{}], localized: { TRANSLATION_AVAILABLE: [] } });
  expect((await load(1)).getQuestion()).toEqual({ languageType: 0, text: 'es 1' });
});
