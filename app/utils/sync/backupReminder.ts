import { clock } from '../../platform/clock';
import { Logger } from '../base/Logger';
import { ZORV } from '../base/ZORV';
import { CONST } from '../constants/Constants';
import { LocalParams } from '../device/LocalParams';

const { REMINDER_NAME, REMINDER_INTERVAL } = CONST.PARAM_BACKUP_LATER_REMINDER;

/** When the backup question was shown, and from when on it comes again; both in ms. */
type Asked = { last_asked: number; reminder_date: number };

/** The `reminder_date` after a backup that was made. */
export const ACCEPTED = -1;

let backupReminderTimeout: ReturnType<typeof setTimeout> | undefined;

/** What the learner answered to the question for a large backup, and when to ask again. */
export const backupReminder = {
  /** `remind` asks again. It is called on resume when the timer has been missed. */
  init(remind: () => Promise<void>): void {
    ZORV.on('app-paused', () => clearTimeout(backupReminderTimeout));
    ZORV.on('app-resumed', () => {
      if (isOverdue()) remind().catch((error) => Logger.error(`The backup was not recalled: ${error}`));
    });
  },

  read(): Asked | null {
    try {
      return JSON.parse(`${LocalParams.getParam(REMINDER_NAME)}`);
    } catch {
      return null;
    }
  },

  store(asked: Asked): void {
    clearTimeout(backupReminderTimeout);
    LocalParams.setParam(REMINDER_NAME, JSON.stringify(asked));
  },

  putOff(last_asked: number, askAgain: () => void): void {
    backupReminder.store({ last_asked, reminder_date: last_asked + REMINDER_INTERVAL });
    backupReminderTimeout = setTimeout(() => {
      LocalParams.removeParam(REMINDER_NAME);
      askAgain();
    }, REMINDER_INTERVAL);
  },
};

function isOverdue(): boolean {
  const dueMs = backupReminder.read()?.reminder_date ?? ACCEPTED;
  return dueMs !== ACCEPTED && clock.now() - dueMs > REMINDER_INTERVAL;
}
