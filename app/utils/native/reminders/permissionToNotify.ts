import { type PermissionAnswer, permissions } from '../../../platform/permissions';
import { showPopUp } from '../../../platform/showPopUp';
import { Logger } from '../../base/Logger';
import { CONST } from '../../constants/Constants';
import { Device } from '../../device/Device';
import { Localization } from '../../localization/Localization';

const POP_UP = { name: 'Notifications', width: 640, height: 480, patienceMs: 25_000 };
const TEST_COPY = 'en-copy';

const { check, request } = permissions.notifications;

let openQuestion: Promise<boolean> | undefined;

const inBrowsersWords = (answer: PermissionAnswer): NotificationPermission =>
  answer === 'granted' || answer === 'denied' ? answer : 'default';

async function isGranted(answer: Promise<string>): Promise<boolean> {
  return (await answer.catch((error) => Logger.warn(`The permission to notify is not known: ${error}`))) === 'granted';
}

/** The system's permission to show notifications, scheduled and pushed ones alike. A failure counts as a no. */
export const permissionToNotify = {
  isHeld: (): Promise<boolean> => isGranted(check()),

  /** Whoever asks while the system's question is open gets its answer. */
  ask: (): Promise<boolean> => (openQuestion ??= isGranted(request()).finally(() => (openQuestion = undefined))),

  whenAnswered: async (): Promise<void> => void (await openQuestion),

  /** Asks in the way that this platform allows, unless the permission is held or there is none to have. */
  async obtain(): Promise<boolean> {
    const state = await check().catch(() => 'prompt');
    if (state === 'granted' || state === 'unavailable') return true;
    return Device.isWebPlatform ? isGranted(permissionToNotify.requestFromTopWindow()) : permissionToNotify.ask();
  },

  requestLocally: async (): Promise<NotificationPermission> => inBrowsersWords(await request()),

  /** A framed page may not ask, so a window of its own does. "default" when that is blocked or left open. */
  async requestFromTopWindow(): Promise<NotificationPermission> {
    const page = CONST.getNotificationsPermissionsFileS3Location(
      Localization.LOCALIZED.TEST_ONLY ? TEST_COPY : Localization.getAppVersion(),
    );
    const wasClosed = await showPopUp(`${page}?lang=${Localization.getLoadedTranslationLang()}`, POP_UP);
    return wasClosed ? inBrowsersWords(await check()) : 'default';
  },
};
