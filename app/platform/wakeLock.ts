let lock: Promise<WakeLockSentinel> | undefined;

/** A lock that was refused holds nothing. */
const letGo = async (held?: Promise<WakeLockSentinel>) => (await held?.catch(() => undefined))?.release();

/** The browser lets the screen sleep again whenever the page is hidden. A refusal then leaves the normal rules in force. */
const renew = () => {
  if (document.visibilityState === 'visible') wakeLock.acquire().catch(() => {});
};

/** Keeps the screen on. The phones' web views have the browser's own means too, so this needs no plugin. */
export const wakeLock = {
  isAvailable: () => 'wakeLock' in navigator,

  async acquire(): Promise<void> {
    document.addEventListener('visibilitychange', renew);
    const before = lock;
    lock = navigator.wakeLock.request('screen');
    await Promise.all([lock, letGo(before)]);
  },

  async release(): Promise<void> {
    document.removeEventListener('visibilitychange', renew);
    const before = lock;
    lock = undefined;
    await letGo(before);
  },
};
