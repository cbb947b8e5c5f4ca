import { secrets } from '../../platform/secrets';
import { CONST } from '../constants/Constants';

/** The learner's sign-on to the web companion. */
export const ZorvwebUtils = {
  /** The last token that the site has granted; null when there is none. */
  getToken: (): Promise<string | null> => secrets.get(CONST.ZORVWEB_SSO_KEYS.PARAM_TOKEN),
  removeToken: (): Promise<void> => secrets.remove(CONST.ZORVWEB_SSO_KEYS.PARAM_TOKEN),
};
