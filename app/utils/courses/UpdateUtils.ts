/** Newer content and sounds than the build has. The app looks for none yet, and answers as if there were nothing new. */
export const UpdateUtils = {
  /** The date of newer content in ms, if there is some. Without `force` a recent check is not repeated. */
  canPerformContentUpdate: async (_force: boolean): Promise<number | undefined> => undefined,
  /** Whether the learner wants it. */
  requestAuthorizationForUpdate: async (): Promise<boolean> => false,
  async updateAppContent(_contentDateMs: number): Promise<void> {},
  async checkIfNeedToUpdateSoundVersion(_options: { isContentSwitch: boolean; askFirst: boolean }): Promise<void> {},
};
