import { clock } from '../../platform/clock';
import type { WireAnswer } from '../database/sync/wire';
import { RequestFailure } from './postRows';

/** The difference can be wrong by half of the time that the answer took. A slow one is asked for again: by then the connection stands. */
const QUICK_MS = 2000;
const MOST_QUESTIONS = 2;

/** How far the server's clock is ahead of this device's, in milliseconds. `ask` posts a request without rows. */
export async function askServerAhead(ask: () => Promise<WireAnswer>, timeoutMs: number): Promise<number> {
  let best = { tookMs: Infinity, serverAhead: 0 };
  for (let question = 1; question <= MOST_QUESTIONS && best.tookMs > QUICK_MS; question++) {
    const sentAt = clock.now();
    const { now } = await ask();
    // Less than nothing when the clock was set back meanwhile.
    const tookMs = Math.abs(clock.now() - sentAt);
    if (tookMs < best.tookMs) best = { tookMs, serverAhead: Math.round(now - sentAt - tookMs / 2) };
  }
  // A phone that sleeps hears its answers late, and its timers do not tell.
  if (best.tookMs > timeoutMs) throw new RequestFailure('timeout', 0, 'Timeout');
  return best.serverAhead;
}
