/** A page that is never idle goes on after this time. */
const LIMIT_MS = 1000;
/** For browsers that do not tell when they are idle. */
const PAUSE_MS = 100;

/** Resolves when the page has nothing else to do. */
export const whenIdle = (): Promise<unknown> =>
  new Promise((resolve) => {
    if (typeof requestIdleCallback === 'function') requestIdleCallback(resolve, { timeout: LIMIT_MS });
    else setTimeout(resolve, PAUSE_MS);
  });
