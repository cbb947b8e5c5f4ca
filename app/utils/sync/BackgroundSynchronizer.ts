/** Starts syncs without being asked: at the start, on resume, from time to time. There is nothing to sync with yet. */
export const BackgroundSynchronizer = {
  init(): void {},
};
