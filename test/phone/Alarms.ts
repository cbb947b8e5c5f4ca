/*
 * Plays the alarms with browser timers: each emits one `wakeup` with its name when it is due, and
 * a new set replaces all earlier timers.
 */
import type { Alarm, AlarmsPlugin } from '../../app/platform/alarms';

let timers: ReturnType<typeof setTimeout>[] = [];

function arm({ name, hour, minute }: Alarm) {
  const due = new Date();
  // At 9:00, an alarm for 8:30 or for 9:00 itself moves to tomorrow.
  if (due.setHours(hour, minute, 0, 0) <= Date.now()) due.setDate(due.getDate() + 1);
  return setTimeout(() => window.phone.emit('Alarms', 'wakeup', { name }), due.getTime() - Date.now());
}

export default {
  async replaceAll({ alarms }) {
    for (const timer of timers) clearTimeout(timer);
    timers = alarms.map(arm);
  },
} satisfies AlarmsPlugin;
