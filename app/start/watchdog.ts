import { showStartFailure } from '../views/shell/startFailure';

const OPENING_LIMIT_MS = 30_000;

let waitForDBLoad: ReturnType<typeof setTimeout> | undefined;

/** What has not come after half a minute may never come, and nothing would report it. The start goes on all the same. */
export function setPlaySafeMechanism(): void {
  waitForDBLoad ??= setTimeout(() => showStartFailure('slow', 'no answer in time'), OPENING_LIMIT_MS);
}

/** The start has ended, well or badly. */
export function clearPlaySafeMechanism(): void {
  clearTimeout(waitForDBLoad);
  waitForDBLoad = undefined;
}
