import { clock } from '../../platform/clock';
import { Emitter } from '../../platform/Emitter';
import { permissions } from '../../platform/permissions';
import { type TimeOfDay, timePicker } from '../../platform/timePicker';
import { Logger } from '../../utils/base/Logger';
import { LocalParams } from '../../utils/device/LocalParams';
import { Scheduler } from '../../utils/learning/Scheduler';
import { STR } from '../../utils/localization/STR';
import { Notifications } from '../../utils/native/Notifications';
import { Variable } from '../../utils/variables/Variable';
import { DialogBox } from '../shell/DialogBox';

const SCHEDULE = 'road';
const HOUR_MS = 3_600_000;
/** Set once Android's screen for exact alarms has been shown. */
const EXACT_ALARM_ASKED = 'android.permission.SCHEDULE_EXACT_ALARM';

type WakeUpEvents = {
  change: void;
  /** The alarm is armed. */
  set: void;
};

/** The alarm that starts the hands-free mode at a chosen time of day. */
export class WakeUp extends Emitter<WakeUpEvents> {
  #isChoosing = false;

  readonly isAvailable = Scheduler.isAvailable();

  /** In milliseconds; none once the alarm has rung. */
  get scheduledTime(): number | undefined {
    return Scheduler.getTime(SCHEDULE);
  }

  get isOn(): boolean {
    return this.#isChoosing || this.scheduledTime !== undefined;
  }

  async switchOff(): Promise<void> {
    await Scheduler.remove(SCHEDULE);
    this.trigger('change');
  }

  /** Without a time, or when the phone refuses, the alarm stays as it was. */
  async chooseTime(): Promise<void> {
    if (this.#isChoosing) return;
    this.#isChoosing = true;
    try {
      if (await askForPermissions()) await this.#scheduleWakeUp();
      else void DialogBox.show({ message: STR.wakeUpNotAllowed });
    } catch (error) {
      Logger.error(`The alarm was not set: ${error}`);
      void DialogBox.show({ title: STR.thereIsAPb, message: STR.wakeUpNotSet });
    }
    this.#isChoosing = false;
    this.trigger('change');
  }

  async #scheduleWakeUp(): Promise<void> {
    if (!Variable.isLocalNotificationsActivated()) await Notifications.activate();
    const offered = new Date(clock.now() + HOUR_MS);
    const labels = { doneButtonText: STR.Done, cancelButtonText: STR.Cancel };
    const picked = await timePicker.pick({ hour: offered.getHours(), minute: offered.getMinutes() }, labels);
    if (!picked) return;
    await Scheduler.set(SCHEDULE, nextTimeItIs(picked), 'road/play', STR.audioModeWakeupMSG);
    this.trigger('set');
  }
}

/** Answers whether the alarm can ring. One that may not be exact rings a little late, so that is asked for only once. */
async function askForPermissions(): Promise<boolean> {
  if ((await permissions.notifications.request()) !== 'granted') return false;
  if ((await permissions.exactAlarms.check()) !== 'granted' && !LocalParams.getParam(EXACT_ALARM_ASKED)) {
    await permissions.exactAlarms.request();
    LocalParams.setParam(EXACT_ALARM_ASKED, true);
  }
  return true;
}

function nextTimeItIs({ hour, minute }: TimeOfDay): Date {
  const now = new Date(clock.now());
  const inDays = (days: number) => new Date(now.getFullYear(), now.getMonth(), now.getDate() + days, hour, minute);
  return inDays(0) > now ? inDays(0) : inDays(1);
}
