import { DatabaseError } from '../platform/sql/DatabaseError';
import { Logger } from '../utils/Logger';
import { STR } from '../utils/STR';
import { DialogBox } from '../views/DialogBox';

let hasWarned = false;

/** The learner goes on, but must know that a reload would lose what the browser refuses to store. */
function warnOnce(): void {
  if (hasWarned || DialogBox.isOpen()) return;
  hasWarned = true;
  void DialogBox.show({ title: STR.notKeptTitle, message: STR.notKeptMsg });
}

/** What no caller was there to handle is logged, and told where it costs the learner something. */
export function followUnhandledErrors(): void {
  addEventListener('unhandledrejection', ({ reason }) => {
    Logger.error(`Unhandled: ${reason?.stack ?? reason}`);
    if (reason instanceof DatabaseError && reason.code === 'notKept') warnOnce();
  });
}
