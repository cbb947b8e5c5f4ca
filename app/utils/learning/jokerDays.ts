import { CONST } from '../constants/Constants';
import { CachedVariable } from '../variables/CachedVariable';

/** How many days without learning the streak may bridge. Waits until the variables are loaded, and stores the default when there is none. */
export async function getCurrentJokerBreaks(): Promise<number> {
  await CachedVariable.whenLoaded();
  const { LEARNING_STREAK_USER_JOKER_DAYS: name, LEARNING_STREAK_JOKER_DAYS_DEFAULT: standard } = CONST;
  const days = CachedVariable.getValueOrNull(name);
  if (days === null) CachedVariable.setInPassing(name, standard);
  return Number(days ?? standard);
}
