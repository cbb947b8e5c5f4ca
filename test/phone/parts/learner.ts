/** Who holds the simulated phone, as `phone.learner`. */
export const learner = {
  /** Says yes in the system's dialogs; if not, refuses or backs out. */
  agrees: true,
  /** What Apple or Facebook hands over as the proof of a sign-in. */
  providerToken: 'simulated-token',
};
