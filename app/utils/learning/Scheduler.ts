import { alarms, type Wakeup } from '../../platform/alarms';
import { clock } from '../../platform/clock';
import { hashHistory } from '../../platform/hashHistory';
import { oneAtATime } from '../../platform/oneAtATime';
import { Logger } from '../base/Logger';
import { UI } from '../base/UI';
import { ZORV } from '../base/ZORV';
import { Device } from '../device/Device';
import { LocalParams } from '../device/LocalParams';

type Schedule = { time: number; url: string; message?: string };
type Schedules = Map<string, Schedule>;

const KEY = 'schedules';
/** An alarm that rang no longer ago than this is why the learner has opened the app. */
const JUST_RANG_MS = 5 * 60_000;
/** On an iPhone the app itself counts down to this schedule, when it is near. */
const TIMED_NAME = 'road';
const TIMER_REACH_MS = 30 * 60_000;

function read(): Schedules {
  try {
    const stored = Object.entries<Schedule | null>(JSON.parse(`${LocalParams.getParam(KEY)}`));
    return new Map(
      stored.filter((entry): entry is [string, Schedule] => Number.isFinite(entry[1]?.time) && typeof entry[1]?.url === 'string'),
    );
  } catch {
    return new Map();
  }
}

const save = (schedules: Schedules) => LocalParams.setParam(KEY, JSON.stringify(Object.fromEntries(schedules)));

function forget(name: string): void {
  const schedules = read();
  schedules.delete(name);
  save(schedules);
}

const arm = (schedules: Schedules) => alarms.replaceAll([...schedules].map(([name, { time, message }]) => ({ name, atMs: time, message })));

const hasJustRung = ({ time }: Schedule) => time <= clock.now() && clock.now() - time < JUST_RANG_MS;

/** That screen is not left, and takes the alarm by itself. */
const isOnScreenOf = ({ url }: Schedule) => url.split('/')[0] === hashHistory.route().split('/')[0];

/** Named wake-up alarms. Each opens its route once, with its due time as a last segment, and is stored until then. */
class WakeUpSchedules {
  #lastRun?: { name: string; dueMs: number; atMs: number };
  #timer?: ReturnType<typeof setTimeout>;
  /** The phone gets one list at a time, so that the last one holds. */
  readonly #inTurn = oneAtATime();

  /** Whether this device can ring an alarm. */
  isAvailable = alarms.isAvailable;

  init(): void {
    alarms.onWakeup((wakeup) => this.#onWakeup(wakeup));
    const due = [...read()].filter(([, schedule]) => hasJustRung(schedule));
    for (const [name] of due) void this.#run(name);
    if (due.length === 0) void this.#inTurn(() => this.#armAgain());
  }

  /** Rejects, and changes nothing, when the alarm could not be armed. */
  set(name: string, date: Date, url: string, message?: string): Promise<void> {
    return this.#inTurn(async () => {
      const schedule = { time: date.getTime(), url, message };
      if (!(schedule.time > clock.now())) throw new RangeError('The time of the alarm has passed');
      await arm(read().set(name, schedule));
      save(read().set(name, schedule));
      this.#resetTimer();
    });
  }

  remove(name: string): Promise<void> {
    return this.#inTurn(() => {
      forget(name);
      return this.#armAgain();
    });
  }

  /** In milliseconds; none once it has passed. */
  getTime(name: string): number | undefined {
    const time = read().get(name)?.time;
    return time && time > clock.now() ? time : undefined;
  }

  /** When an alarm last brought the learner to its route, in this run of the app. */
  getLastActionTime = (): number | undefined => this.#lastRun?.atMs;

  async #armAgain(): Promise<void> {
    this.#resetTimer();
    if (alarms.isAvailable()) await arm(read()).catch((error) => Logger.error(`ko on wakeup: ${error}`));
  }

  #resetTimer(): void {
    clearTimeout(this.#timer);
    const schedule = read().get(TIMED_NAME);
    if (!schedule || !Device.isIOS || !alarms.isAvailable()) return;
    const inMs = schedule.time - clock.now();
    if (inMs <= 0 || inMs >= TIMER_REACH_MS) return;
    // A timer of a sleeping app ends only when the app wakes, maybe hours later.
    this.#timer = setTimeout(() => clock.now() - schedule.time < JUST_RANG_MS && void this.#run(TIMED_NAME, { mayAsk: true }), inMs);
  }

  /** The notification of an earlier alarm may still be on show: it must not run the one that has taken its name. */
  #onWakeup({ alarm: name, atMs }: Wakeup): void {
    Logger.debug(`do action key ${name}`);
    if (read().get(name)?.time === atMs) void this.#run(name);
    // It ran when it arrived, and the tap brings the learner to it only now.
    else if (this.#lastRun?.name === name && this.#lastRun.dueMs === atMs) this.#lastRun.atMs = clock.now();
  }

  async #run(name: string, { mayAsk = false } = {}): Promise<void> {
    const schedule = read().get(name);
    if (!schedule) return;
    forget(name);
    this.#lastRun = { name, dueMs: schedule.time, atMs: clock.now() };
    // At the start the router does not listen yet.
    await ZORV.course.when();
    if (!mayAsk && !isOnScreenOf(schedule)) UI.leaveWithoutAsking({ keepText: true });
    ZORV.trigger('gotoURL', `${schedule.url}/${schedule.time}`);
  }
}

export const Scheduler = new WakeUpSchedules();
