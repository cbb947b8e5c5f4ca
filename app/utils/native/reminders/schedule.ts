import { clock } from '../../../platform/clock';
import { localNotifications } from '../../../platform/localNotifications';
import type { EvergreenMessage } from '../../constants/notifications';
import { DynValues } from '../../database/DynValues';
import { Device } from '../../device/Device';
import { Localization } from '../../localization/Localization';
import { addNotification, type Planned } from './addNotification';
import { evergreenReminder } from './evergreenReminder';
import { reviewReminders } from './reviewReminders';
import { streakReminders } from './streakReminders';

// What changes the phone's schedule. `Notifications` calls these one at a time.

const TEST_SPACING_MS = 15_000;

/** Puts a fresh set of reminders in the place of the course's notifications. */
export async function refreshNotifications(testCoef: number): Promise<void> {
  await clearAll();
  const nowMs = clock.now();
  const known = await DynValues.getNumberOfCardsKnown();
  const planned = [...(known > 0 ? await streakReminders(nowMs) : []), ...(await reviewReminders(nowMs, known))];
  for (const one of testCoef > 1 ? asTestRun(planned) : planned) await addNotification(one);
}

const asTestRun = (planned: Planned[]): Planned[] =>
  planned
    .filter(({ text }) => text)
    .map((one, index) => ({ ...one, atMs: clock.now() + (index + 1) * TEST_SPACING_MS, ignoreDisturbingHours: true }));

export async function scheduleEvergreen(message: EvergreenMessage, nbCardsToReview: number): Promise<void> {
  const planned = evergreenReminder(clock.now(), message, nbCardsToReview);
  if (planned) await addNotification(planned);
}

/** An iPhone has several courses in one app: those of the others stay, and so do messages with a link. */
export async function clearAll(): Promise<void> {
  if (!Device.isIOS) return localNotifications.cancelAll();
  const own = (await localNotifications.list()).filter(({ data }) => data?.replaceAll('"', '') === Localization.getAppVersion());
  await localNotifications.cancel(own.map(({ id }) => id));
}
