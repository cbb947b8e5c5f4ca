import { wakeLock } from '../../platform/wakeLock';
import { Logger } from '../base/Logger';

/** A failure is only logged: the screen then follows its normal sleep rules. */
async function attempt(change: () => Promise<void>, name: string): Promise<void> {
  if (!wakeLock.isAvailable()) return;
  try {
    await change();
    Logger.debug(`POWERMANAGEMENT : ${name} successful`);
  } catch {
    Logger.error(`POWERMANAGEMENT : ${name} error`);
  }
}

/** Keeps the screen awake while sound plays that the learner only listens to. */
export const PowerManagementUtil = {
  acquire: () => attempt(wakeLock.acquire, 'Lock screen on'),
  release: () => attempt(wakeLock.release, 'Release lock screen on'),
};
