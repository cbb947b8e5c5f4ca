/*
 * Reads settings from the cached variables and falls back to a default where nothing usable is
 * stored.
 */
import { CONST } from '../../constants/Constants';
import { CachedVariable } from '../../variables/CachedVariable';

// Settings that are variables, each with what it is until the learner chooses.

type Switch = 'EXAMPLE_ON_FRONT_ENABLED_VARIABLE' | 'SYNC_PERIODICALLY_ENABLED_VARIABLE';

export function isSwitchVariableEnabled(key: Switch): boolean {
  const { NAME, DEFAULT } = CONST[key];
  const value = CachedVariable.get(NAME);
  // A value of another type, such as a number, gives the default too.
  return typeof value === 'boolean' ? value : DEFAULT;
}

export function getVariableValueWithDefault(key: 'LEARNING_OBJECTIVE'): string {
  const { NAME, DEFAULT } = CONST.VARIABLE[key];
  // With || an empty string also gives the default.
  return `${CachedVariable.get(NAME) || DEFAULT}`;
}

export const isImagesEnabled = (): boolean => CachedVariable.get(CONST.IMAGES_ENABLED_VARIABLE) !== false;
