import { LocalParams } from '../device/LocalParams';
import { CachedVariable } from './CachedVariable';

/** Whether the learner is past the start wizard. */
export const wizardShown = {
  get: (): boolean => CachedVariable.get('wizard-shown') === true,

  /** The course remembers it for the learner, and the device for its next start. */
  set(): Promise<void> {
    LocalParams.setFirstLaunch(false);
    return CachedVariable.set('wizard-shown', true);
  },
};
