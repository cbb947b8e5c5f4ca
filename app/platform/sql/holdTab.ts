import { DatabaseError } from './DatabaseError';

/** After a reload the page that goes away may still hold the name for a moment. */
const PATIENCE_MS = 500;

/** Whether the browser can tell that another tab is open. */
export const canHoldTab = (): boolean => !!navigator.locks;

/**
 * Lets one tab at a time have a name. Answers the function that lets go of it; rejects while another tab has it, unless
 * it is to be taken over. `onLost` tells that the name is gone: another tab has taken it over, or the browser has taken it from a
 * page that it puts aside when the learner leaves, and shows again on the way back.
 */
export function holdTab(name: string, takeOver: boolean, onLost: () => void): Promise<() => void> {
  // Where the browser has no locks, as on addresses without https, the tab that opens last takes over.
  if (!canHoldTab()) return Promise.resolve(() => {});
  return new Promise((resolve, reject) => {
    let held = false;
    const hold = () =>
      new Promise<void>((letGo) => {
        held = true;
        resolve(letGo);
      });
    navigator.locks.request(name, takeOver ? { steal: true } : { signal: whenKeptWaiting(name) }, hold).catch((error) => {
      if (held) onLost();
      else if (error.name === 'AbortError') reject(new DatabaseError('otherTab'));
      else resolve(() => {});
    });
  });
}

/** Time alone proves nothing: a busy page can hear its timer before it hears that the name is its own. So the browser is asked. */
function whenKeptWaiting(name: string): AbortSignal {
  const { locks } = navigator;
  const waiting = new AbortController();
  setTimeout(async () => {
    const { pending } = await locks.query().catch((): LockManagerSnapshot => ({}));
    if (pending?.some((request) => request.name === name)) waiting.abort();
  }, PATIENCE_MS);
  return waiting.signal;
}
