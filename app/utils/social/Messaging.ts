/** Messages from the maker to the learner. The app asks no server yet, so there never is one. */
export const Messaging = {
  /** `isSilent` on the first launch. */
  async init(_isSilent: boolean): Promise<void> {},
};
