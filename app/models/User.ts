import { CONST } from '../utils/constants/Constants';
import { get_UserPassword } from '../utils/placeholders/dynstr/account';
import { CachedVariable } from '../utils/variables/CachedVariable';

let defaultEmail = '';

/** The learner who uses this device. */
export const User = {
  /** Empty when none is known. The default counts only while the variable has no value at all. */
  getCurrentUserEmail: (): string => `${CachedVariable.get(CONST.VARIABLE.USER_EMAIL) ?? defaultEmail}`,

  /** Lasts until the app ends. */
  setDefaultEmail(email: string): void {
    defaultEmail = email;
  },

  /** Every way to sign in stores a password, or something that stands for one. */
  isSyncSetup: async (): Promise<boolean> => !!(await get_UserPassword()),
};
