import { get_UserPassword } from '../utils/placeholders/dynstr/account';

/** The learner who uses this device. */
export const User = {
  /** Every way to sign in stores a password, or something that stands for one. */
  isSyncSetup: async (): Promise<boolean> => !!(await get_UserPassword()),
};
