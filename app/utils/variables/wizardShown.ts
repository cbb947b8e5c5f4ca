import { LocalParams } from '../device/LocalParams';
import { CachedVariable } from './CachedVariable';

/** Whether the learner is past the start wizard. */
export const wizardShown = {
  get: (): boolean => CachedVariable.get('wizard-shown') === true,

  /** The course remembers it for the learner, and the device for its next start. */
  async set(): Promise<void> {
    await CachedVariable.set('wizard-shown', true);
    LocalParams.setFirstLaunch(false);
  },
};
