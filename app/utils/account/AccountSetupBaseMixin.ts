/** Questions to the account server. The app has no accounts yet, so no address is verified. */
export const AccountSetupBaseMixin = {
  isEmailVerified: async (_email: string): Promise<boolean> => false,
};
