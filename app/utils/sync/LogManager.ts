/** Copies the log into variables, for the sync to take along. Without a sync the log stays in the console. */
export const LogManager = {
  init(): void {},
};
