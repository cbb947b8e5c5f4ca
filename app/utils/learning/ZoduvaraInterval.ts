import { Logger } from '../base/Logger';

/** How long after each time that it was heard a card is played again, in milliseconds. */
const DELAYS = [5_000, 25_000, 120_000, 600_000, 3_600_000];

/** Pace of the hands-free mode. */
export const ZoduvaraInterval = {
  /** When a card heard that many times, at least once, comes again; undefined when it has been heard enough. */
  getNextRevision(date: Date, heardCount: number, newCardsMode: boolean): Date | undefined {
    const delay = DELAYS[heardCount - 1];
    if (!delay) return undefined;
    const delayMs = newCardsMode ? delay : 2 * delay;
    Logger.debugOnTopic('zoduvara', `again in ${delayMs} ms`);
    return new Date(date.getTime() + delayMs);
  },

  /** Percent. */
  getProgress: (heardCount: number): number => (100 * heardCount) / (DELAYS.length + 1),
};
