import { clock } from '../platform/clock';
import { Util } from '../utils/base/Util';
import { CONST } from '../utils/constants/Constants';
import type { EvergreenMessage } from '../utils/constants/notifications';
import { DynValues } from '../utils/database/DynValues';
import { Device } from '../utils/device/Device';
import { LocalParams } from '../utils/device/LocalParams';
import { Localization } from '../utils/localization/Localization';
import { Notifications } from '../utils/native/Notifications';
import { evergreenLink } from '../utils/native/reminders/evergreenLink';
import { CachedVariable } from '../utils/variables/CachedVariable';
import { VariableScope } from '../utils/variables/VariableScope';

/** At the start Android's reminders are planned anew, which cancels whatever was scheduled before. */
const ANDROID_DELAY_MS = 5000;

let checkedEvergreenMessages = false;

export function checkEvergreenMessagesOnce(): void {
  if (checkedEvergreenMessages) return;
  checkedEvergreenMessages = true;
  void checkIfShouldShowEverGreenPushNotifications();
}

/** Announces the re-engagement message of the day, if there is one, for `Notifications` to schedule. A learner gets each one once. */
export async function checkIfShouldShowEverGreenPushNotifications(): Promise<void> {
  if (Localization.LOCALIZED.B2B || !Notifications.isActivated() || !CachedVariable.get('wizard-shown')) return;
  const firstRunMs = Number(CachedVariable.get(CONST.FIRST_RUN_TIME_VARIABLE));
  if (!firstRunMs) return;
  const days = Math.abs(Util.getDaysBetweenDates(new Date(clock.now()), new Date(firstRunMs)));
  const message = chooseMessage(days, (await DynValues.getNumberOfCardsKnown()) > 0);
  if (message) await announce(message);
}

/** A general message waits for the next start, and is there for its link; one about learning is for its day alone. */
function chooseMessage(days: number, hasLearned: boolean): EvergreenMessage | undefined {
  const general = Object.values(CONST.EVERGREEN_PUSH_MESSAGES).filter((message) => days >= message.DAY && evergreenLink(message));
  const ofTheDay = hasLearned ? CONST.getStartedLearningMessageByDay(days) : CONST.getNotStartedLearningMessageByDay(days);
  return [...general, ofTheDay].find((message) => message && !hasAlreadySeenEvergreenMessage(message.TITLE));
}

const hasAlreadySeenEvergreenMessage = (title: string) => !!LocalParams.getParam(title) || Number(CachedVariable.get(title)) === 1;

async function announce({ TITLE }: EvergreenMessage): Promise<void> {
  const nbCardsToReview = await DynValues.getNumberOfCardsToReview();
  if (Device.isAndroid) await clock.wait(ANDROID_DELAY_MS);
  Localization.trigger(TITLE, { nbCardsToReview });
  LocalParams.setParam(TITLE, 1);
  await CachedVariable.set(TITLE, 1, VariableScope.USER_SCOPE);
}
