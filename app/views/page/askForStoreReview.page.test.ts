/*
 * Checks when askForStoreReview asks the store, with cards and progress in a test course and spies
 * for the device and the prompt. The cases sit on both sides of the threshold: 90 known cards are
 * enough, 89 are not.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { reviewPrompt } from '../../platform/reviewPrompt';
import { addProgress } from '../../utils/database/dao/testProgress';
import { openTestCourse } from '../../utils/database/testCourse';
import { Device } from '../../utils/device/Device';
import { askForStoreReview } from './askForStoreReview';

afterEach(() => vi.restoreAllMocks());

it.each([
  // iPhone, known cards → times asked
  [true, 90, 1],
  [true, 89, 0],
  [false, 90, 0],
])('on an iPhone: %s, with %i known cards the store is asked %i times, and may refuse', async (isIOS, known, times) => {
  await openTestCourse({ cards: Array(known).fill({}) });
  await addProgress(Array.from({ length: known }, (_, i) => i + 1));
  vi.spyOn(Device, 'isIOS', 'get').mockReturnValue(isIOS);
  vi.spyOn(reviewPrompt, 'isAvailable').mockReturnValue(true);
  // Each request is refused, so the test also fails if the refusal reaches the caller.
  const request = vi.spyOn(reviewPrompt, 'request').mockRejectedValue(new Error('not now'));
  await askForStoreReview();
  expect(request).toHaveBeenCalledTimes(times);
});
