/** The one door to the time. Tests move it with fake timers, which reach both. */
export const clock = {
  /** Milliseconds since the epoch. */
  now: () => Date.now(),
  /** Seconds since the epoch, whole: the unit of due dates and thinking times. */
  nowSeconds: () => Math.floor(Date.now() / 1000),
  wait: (ms: number) => new Promise<void>((resolve) => setTimeout(resolve, ms)),
};
