import { secrets } from '../../platform/secrets';
import { settings } from '../../platform/settings';
import { CONST } from '../constants/Constants';
import { Device } from '../device/Device';

const { PARAM_TOKEN } = CONST.ZORVWEB_SSO_KEYS;

/** What the app knows of the web companion without opening it. The sign-on itself is in `signOn.ts`. */
export const ZorvwebUtils = {
  /** Whether this installation has a companion site, and with it the chat assistant. */
  hasSite: (): boolean => settings.companionHost !== '',

  /** The last token that the site has granted; null when there is none. */
  getToken: (): Promise<string | null> => secrets.get(PARAM_TOKEN),
  storeToken: (token: string): Promise<void> => secrets.setBriefly(PARAM_TOKEN, token),
  removeToken: (): Promise<void> => secrets.remove(PARAM_TOKEN),

  /** The menus of a phone lead to the site once it has signed the learner on. */
  hasMenuEntry: async (): Promise<boolean> =>
    ZorvwebUtils.hasSite() && Device.isNativeShell && Device.isOnline() && !!(await ZorvwebUtils.getToken()),
};
