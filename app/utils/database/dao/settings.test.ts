/*
 * Checks what a setting gives when nothing, a usable value or something else is stored. The tests
 * share the cache of CachedVariable, so it is reset after each one.
 */
import { afterEach, expect, it } from 'vitest';
import { CachedVariable } from '../../variables/CachedVariable';
import { getVariableValueWithDefault, isImagesEnabled, isSwitchVariableEnabled } from './settings';

afterEach(() => CachedVariable.clearAllAndReset());

// 'true' and 'false' come back from the cache as booleans. '1' does not, so the two switches take
// their defaults, while images stay on for anything but false.
it.each([
  // stored → example on the front, periodic sync, images
  [undefined, [true, false, true]],
  ['true', [true, true, true]],
  ['false', [false, false, false]],
  ['1', [true, false, true]],
])('reads switches that hold %j', (stored, expected) => {
  const names = ['isExampleOnFrontEnabled', 'isSyncPeriodicallyEnabled', 'isImagesEnabled'];
  if (stored) for (const name of names) CachedVariable.clearCacheAndSetForName(name, stored);
  const switches = ['EXAMPLE_ON_FRONT_ENABLED_VARIABLE', 'SYNC_PERIODICALLY_ENABLED_VARIABLE'] as const;
  expect([...switches.map(isSwitchVariableEnabled), isImagesEnabled()]).toEqual(expected);
});

it('learns for travel until the learner says otherwise', () => {
  expect(getVariableValueWithDefault('LEARNING_OBJECTIVE')).toBe('travel');
  // An empty objective counts as none chosen.
  CachedVariable.clearCacheAndSetForName('learningObjective', '');
  expect(getVariableValueWithDefault('LEARNING_OBJECTIVE')).toBe('travel');
  CachedVariable.clearCacheAndSetForName('learningObjective', 'exam');
  expect(getVariableValueWithDefault('LEARNING_OBJECTIVE')).toBe('exam');
});
