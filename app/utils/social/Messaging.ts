import { settings } from '../../platform/settings';
import { shell } from '../../platform/shell';
import { Logger } from '../base/Logger';
import { UI } from '../base/UI';
import { CONST } from '../constants/Constants';
import { DynValues } from '../database/DynValues';
import { Device } from '../device/Device';
import { LocalParams } from '../device/LocalParams';
import { Localization } from '../localization/Localization';
import { STR } from '../localization/STR';
import { DBSync } from '../sync/DBSync';
import { CachedVariable } from '../variables/CachedVariable';
import { VariableScope } from '../variables/VariableScope';

const { LAST_POLL_MESSAGE_ID, LEVEL, USER_EMAIL } = CONST.VARIABLE;

/** A message with this id shows at every start. */
const TEST_MESSAGE_ID = 123456;
const DEFAULT_TITLE = 'KavaTrilo';

type Message = { title?: string; message?: string; buttonLabel?: string; buttonUrl?: string };

const localKey = () => `${LAST_POLL_MESSAGE_ID}_${Localization.getAppVersion()}`;

/** Messages from the maker to the learner. Each shows once. */
export const Messaging = {
  /** Never rejects: a message that does not come waits for a later start. */
  async poll(): Promise<void> {
    if (!Device.isOnline()) return;
    const course = Localization.getAppVersion();
    const answer = await askServer().catch((error) => Logger.debug(`No answer from the message server: ${error}`));
    // The sync at the start may bring word that another device has shown it.
    await DBSync.whenFree();
    if (!answer || course !== Localization.getAppVersion() || !isNew(answer.id)) return;
    Messaging.displayMessage(answer);
    await Messaging.setLastPollMessageDisplayedId(answer.id);
  },

  /** What the server may choose a message by. */
  async getUserData() {
    const { LOCALIZED } = Localization;
    const email = CachedVariable.get(USER_EMAIL);
    const userData = {
      zorv_version: LOCALIZED.VERSION,
      type_version: LOCALIZED.TYPE_VERSION,
      original: LOCALIZED.LANGUAGE_ORIGINAL,
      translation: Localization.isMonoLingual() ? 'all' : Localization.getLoadedTranslationLang(),
      levelChoose: CachedVariable.getValueOrDefault(LEVEL, 0),
      ...(await aboutDevice()),
      ...(email ? { email } : {}),
      zorv_nbCardKnown: await DynValues.getNumberOfCardsKnown(),
    };
    return { userData };
  },

  getLastPollMessageDisplayedId: (): number => Number(CachedVariable.get(LAST_POLL_MESSAGE_ID) || LocalParams.getParam(localKey())) || 0,

  async setLastPollMessageDisplayedId(id: number): Promise<void> {
    LocalParams.setParam(localKey(), id);
    // A failure is logged, and the device remembers all the same.
    await CachedVariable.set(LAST_POLL_MESSAGE_ID, id, VariableScope.APP_SCOPE, Localization.getAppVersion()).catch(() => {});
  },

  displayMessage({ title, message, buttonLabel, buttonUrl }: Message): void {
    const showCloseButton = !!(buttonLabel || buttonUrl);
    void UI.startupBox({
      title: title || DEFAULT_TITLE,
      message,
      buttonLabel,
      btnURL: buttonUrl,
      showCloseButton,
      closeCaption: STR.Close,
    });
  },
};

const isNew = (id: number) => id > 0 && (id > Messaging.getLastPollMessageDisplayedId() || id === TEST_MESSAGE_ID);

async function askServer(): Promise<Message & { id: number }> {
  const { userData } = await Messaging.getUserData();
  const query = new URLSearchParams(Object.entries(userData).map(([name, value]) => [`userData[${name}]`, `${value ?? ''}`]));
  const host = Device.isWebPlatform ? settings.frameMessagesHost : CONST.ZORV_FAQ_URL;
  const response = await fetch(`${host}messaging/poll?${query}`, { cache: 'no-store' });
  if (!response.ok) throw new Error(`status ${response.status}`);
  const { id, title, message, btn_label, btn_url } = await response.json();
  return { id: Number(id), title: asText(title), message: asText(message), buttonLabel: asText(btn_label), buttonUrl: asText(btn_url) };
}

const asText = (value: unknown) => (typeof value === 'string' ? value : undefined);

async function aboutDevice() {
  const phone = await shell.deviceInfo();
  if (!phone) return { device_platform: 'web' };
  return {
    device_platform: Device.isKindleFire ? 'Kindle' : phone.platform,
    device_version: phone.osVersion,
    // Not the phone's name, which is often its owner's.
    device_name: phone.model,
    device_gap: '',
    device_uuid: phone.identifier,
  };
}
