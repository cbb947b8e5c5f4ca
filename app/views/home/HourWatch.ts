import { clock } from '../../platform/clock';

/** Short, since a timer stands still while the device sleeps: one that waits for midnight would be late by the whole sleep. */
const LOOK_EVERY_MS = 60_000;

/** By the local clock, so that a new day is a new hour too. */
const currentHour = () => new Date(clock.now()).setMinutes(0, 0, 0);

/** Tells when a new hour has begun. Let it run only while the learner can see the screen: the device is awake then anyway. */
export class HourWatch {
  #timer?: ReturnType<typeof setInterval>;

  constructor(readonly onNewHour: () => void) {}

  start(): void {
    this.stop();
    let hour = currentHour();
    this.#timer = setInterval(() => {
      if (hour === currentHour()) return;
      hour = currentHour();
      this.onNewHour();
    }, LOOK_EVERY_MS);
  }

  stop(): void {
    clearInterval(this.#timer);
  }
}
