import { clock } from '../../platform/clock';
import { Localization } from '../../utils/localization/Localization';
import { CachedVariable } from '../../utils/variables/CachedVariable';

const INTERVAL_MS = 300_000;
let writtenMs = 0;

// Each course has its own date.
Localization.on('APPChangeRefreshUI', () => (writtenMs = 0));

/** Notes that the learner is at work, at most every five minutes. */
export async function updateLastReviewDate(): Promise<void> {
  const now = clock.now();
  if (now - writtenMs < INTERVAL_MS) return;
  writtenMs = now;
  await CachedVariable.set('lastReviewDate', now);
}
