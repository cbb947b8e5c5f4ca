/** Who holds the simulated phone, as `phone.learner`. */
export const learner = {
  /** Says yes in the system's dialogs; if not, refuses or backs out. */
  agrees: true,
};
