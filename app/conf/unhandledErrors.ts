import { Logger } from '../utils/base/Logger';

/** What no caller was there to handle is logged. */
export function followUnhandledErrors(): void {
  addEventListener('unhandledrejection', ({ reason }) => Logger.error(`Unhandled: ${reason?.stack ?? reason}`));
}
