import { Logger } from '../utils/Logger';

/** What no caller was there to handle is logged. */
export function followUnhandledErrors(): void {
  addEventListener('unhandledrejection', ({ reason }) => Logger.error(`Unhandled: ${reason?.stack ?? reason}`));
}
