import { DatabaseError } from './DatabaseError';

/** After a reload the page that goes away may still hold the name for a moment. */
const PATIENCE_MS = 500;

/**
 * Lets one tab at a time have a name. Answers the function that lets go of it; rejects while another tab has it, unless
 * it is to be taken over. `onLost` tells that another tab has done just that.
 */
export function holdTab(name: string, takeOver: boolean, onLost: () => void): Promise<() => void> {
  // Where the browser has no locks, as on addresses without https, the tab that opens last takes over.
  if (!navigator.locks) return Promise.resolve(() => {});
  return new Promise((resolve, reject) => {
    let held = false;
    const hold = () =>
      new Promise<void>((letGo) => {
        held = true;
        resolve(letGo);
      });
    navigator.locks.request(name, takeOver ? { steal: true } : { signal: AbortSignal.timeout(PATIENCE_MS) }, hold).catch((error) => {
      if (held) onLost();
      else if (error.name === 'TimeoutError') reject(new DatabaseError('otherTab'));
      else resolve(() => {});
    });
  });
}
