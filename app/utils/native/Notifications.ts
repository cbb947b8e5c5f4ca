import { appBadge } from '../../platform/appBadge';
import { Emitter } from '../../platform/Emitter';
import { localNotifications } from '../../platform/localNotifications';
import { oneAtATime } from '../../platform/oneAtATime';
import { push } from '../../platform/push';
import { pushCampaigns } from '../../platform/pushCampaigns';
import { Logger } from '../base/Logger';
import { ZORV } from '../base/ZORV';
import { CONST } from '../constants/Constants';
import { EVERGREEN_MESSAGES, type EvergreenMessage } from '../constants/notifications';
import { DynValues } from '../database/DynValues';
import { Device } from '../device/Device';
import { Localization } from '../localization/Localization';
import { CachedVariable } from '../variables/CachedVariable';
import { Variable } from '../variables/Variable';
import { permissionToNotify } from './reminders/permissionToNotify';

const NO_ID = 'N/A';

const isIPhone = () => Device.isNativeShell && Device.isIOS;
const isAndroidPhone = () => Device.isNativeShell && Device.isAndroid;
const isPushRefusedByCourse = () => Localization.LOCALIZED.DISABLE_REMOTE_PUSH_NOTIFICATIONS || Localization.LOCALIZED.B2B;
const recordRemotePush = (isAllowed: boolean) => Variable.setValue(CONST.REMOTE_PUSH_ENABLED_VARIABLE, isAllowed);
const logFailure = (error: unknown): void => Logger.warn(`Notifications: ${error}`);

/** Only a phone schedules, so only a phone fetches the code for it. */
const loadSchedule = () => import('./reminders/schedule');

/** The learner's switch, the permissions, the number on an iPhone's icon, and when reminders are planned anew. */
class NotificationService extends Emitter<object> {
  /** On an iPhone this decides on remote push, in place of the switch. */
  iosNotificationsEnabled = false;
  /** The planned reminders no longer fit the learner's progress. */
  isNotificationInvalidated = true;
  /** Android has granted the permission during a refresh, and is not asked again. */
  #recursive = false;
  /** A rebuild must not cancel half of what another is scheduling. */
  readonly #inTurn = oneAtATime();

  readonly requestPermissionLocally = permissionToNotify.requestLocally;
  readonly requestPermissionFromTopWindow = permissionToNotify.requestFromTopWindow;
  readonly isActivated = Variable.isLocalNotificationsActivated;
  readonly areIOSNotificationsDenied = Variable.areIOSNotificationsDenied;
  readonly canGetInfo = localNotifications.isAvailable;
  readonly hasBatchIntegrationPlugin = pushCampaigns.isAvailable;
  readonly hasFirebaseMessagingPlugin = push.isAvailable;

  isEnabled = (): boolean => this.isActivated() && (localNotifications.isAvailable() || Device.isWeb);
  /** The notifications that the phone still holds, without the alarm. */
  getInfo = async () => (this.canGetInfo() ? localNotifications.list() : []);

  init(): void {
    this.stopListening();
    this.listenTo(DynValues, 'doInvalidateNumberOfCardsKnown', () => this.invalidate());
    this.listenTo(ZORV, 'dbIsReady', () => this.invalidate());
    if (isIPhone()) this.#followCounts();
    if (!localNotifications.isAvailable()) return;
    // The learner is not asked for the permission here, as a refresh would on Android.
    this.listenTo(Localization, 'STRChanged', () => void this.#inTurn(() => this.#rebuild(1, true)));
    for (const message of EVERGREEN_MESSAGES)
      this.listenTo(Localization, message.TITLE, ({ nbCardsToReview }) => this.#sendEvergreen(message, nbCardsToReview).catch(logFailure));
  }

  initAndRefresh(): Promise<void> {
    this.init();
    return this.refresh();
  }

  invalidate(): void {
    this.isNotificationInvalidated = true;
  }

  /** Plans the reminders anew if they are stale. With a `testCoef` above 1 they come 15 seconds apart. Never rejects. */
  async refresh(testCoef = 1, force = false): Promise<void> {
    await Promise.all([
      this.#askOnAndroid(testCoef).catch(logFailure),
      this.#switchRemotePush(),
      this.#inTurn(() => this.#rebuild(testCoef, force)),
    ]);
  }

  /** Call it within the learner's tap: a browser asks only then. The switch stays on whatever the answer is. */
  async activate(): Promise<void> {
    this.invalidate();
    const [, , isPermitted] = await Promise.all([
      Variable.setLocalNotificationsActivated(true),
      this.allowIOSNotifications(true),
      permissionToNotify.obtain(),
    ]);
    if (isPermitted || isIPhone()) await this.refresh(1, true);
  }

  /** The switch comes first, so that no rebuild starts behind the cancelling. */
  async desactivate(): Promise<void> {
    await Variable.setLocalNotificationsActivated(false);
    if (isIPhone()) await this.denyIOSNotifications();
    await Promise.all([this.clearAll(), this.clearBadgeNumber(), this.#switchRemotePush()]);
  }

  /** The alarm stays. */
  async clearAll(): Promise<void> {
    if (localNotifications.isAvailable()) await this.#inTurn(async () => (await loadSchedule()).clearAll());
  }

  /** On every platform, whatever its name says. Never rejects. */
  async allowIOSNotifications(allow: boolean): Promise<void> {
    this.iosNotificationsEnabled = allow;
    if (allow) await Promise.all([this.#allowRemotePush().catch(logFailure), isIPhone() && permissionToNotify.ask()]);
  }

  configureIOSNotifications = (): Promise<void> => this.allowIOSNotifications(!this.areIOSNotificationsDenied());

  denyIOSNotifications(): Promise<void> {
    this.iosNotificationsEnabled = false;
    return recordRemotePush(false);
  }

  async setBadgeNumber(count: number): Promise<void> {
    this.iosNotificationsEnabled = count > 0 && this.isActivated() && !this.areIOSNotificationsDenied();
    if (this.iosNotificationsEnabled) await changeBadge(() => appBadge.set(count));
    else if (count <= 0) await this.clearBadgeNumber();
  }

  clearBadgeNumber = (): Promise<void> => changeBadge(appBadge.clear);

  getBatchInstallationId = (): Promise<string> =>
    pushCampaigns.getInstallationId().then(
      ({ id }) => id,
      () => NO_ID,
    );

  #followCounts(): void {
    void this.clearBadgeNumber();
    this.listenTo(DynValues, 'nbCardToReviewUpdated', (count) => void this.setBadgeNumber(DynValues.limitNbCardsToReview(count)));
    this.listenTo(DynValues, 'nbCardKnownUpdated', (count) => {
      if (count > 0 && !this.areIOSNotificationsDenied()) void this.allowIOSNotifications(true);
    });
  }

  async #rebuild(testCoef: number, force: boolean): Promise<void> {
    if (!localNotifications.isAvailable()) return Logger.debug('No Device localNotification available');
    if (!this.isNotificationInvalidated && !force) return;
    this.isNotificationInvalidated = false;
    const isActivated = this.isActivated();
    Logger.debug(`LocalNotification ${isActivated ? 'enabled' : 'disabled'}`);
    // Until the variables are there, nobody knows the switch.
    if (!isActivated && !CachedVariable.getIsLoaded()) return;
    try {
      const schedule = await loadSchedule();
      if (isActivated) await schedule.refreshNotifications(testCoef);
      // The switch may have been turned off on another device.
      else await Promise.all([schedule.clearAll(), this.clearBadgeNumber()]);
    } catch (error) {
      this.invalidate();
      logFailure(error);
    }
  }

  /** The rebuild beside it does not wait for the answer, and schedules nothing without the permission. */
  async #askOnAndroid(testCoef: number): Promise<void> {
    if (!isAndroidPhone() || !this.isActivated() || this.#recursive || (await permissionToNotify.isHeld())) return;
    // Several refreshes can be waiting for the same answer.
    if (!(await permissionToNotify.ask()) || this.#recursive) return;
    this.#recursive = true;
    await this.refresh(testCoef, true);
  }

  async #allowRemotePush(): Promise<void> {
    if (!push.isAvailable()) await recordRemotePush(true);
    else if (!isPushRefusedByCourse() && Variable.areIOSRemoteNotificationsDenied()) await recordRemotePush(await permissionToNotify.ask());
  }

  async #switchRemotePush(): Promise<void> {
    const enabled = !isPushRefusedByCourse() && (isIPhone() ? this.iosNotificationsEnabled : this.isActivated());
    if (pushCampaigns.isAvailable()) await pushCampaigns.setEnabled({ enabled }).catch(logFailure);
  }

  /** A message is offered only once, so it waits until the rebuild of the start, which would cancel it, is over. */
  async #sendEvergreen(message: EvergreenMessage, nbCardsToReview: number): Promise<void> {
    await permissionToNotify.whenAnswered();
    await this.refresh();
    await this.#inTurn(async () => {
      if (this.isActivated()) await (await loadSchedule()).scheduleEvergreen(message, nbCardsToReview);
    });
  }
}

/** Without the permission the plugin would ask for it, at a moment that the learner has not chosen. */
async function changeBadge(change: () => Promise<void>): Promise<void> {
  if (isIPhone() && appBadge.isAvailable() && (await permissionToNotify.isHeld())) await change().catch(logFailure);
}

export const Notifications = new NotificationService();
