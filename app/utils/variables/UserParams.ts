import { CONST } from '../constants/Constants';
import { CachedVariable } from './CachedVariable';

const { SOUND_EFFECTS_ENABLED } = CONST.VARIABLE;

export const UserParams = {
  /** On until the learner turns them off, and stored as such when first asked for. */
  areSoundEffectsEnabled(): boolean {
    if (CachedVariable.get(SOUND_EFFECTS_ENABLED) === undefined) CachedVariable.setInPassing(SOUND_EFFECTS_ENABLED, true);
    return Boolean(CachedVariable.get(SOUND_EFFECTS_ENABLED) ?? true);
  },
};
