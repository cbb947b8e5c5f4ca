import { CONST } from '../constants/Constants';
import { Localization } from '../localization/Localization';
import { savedLanguage } from '../localization/savedLanguage';
import { CachedVariable } from '../variables/CachedVariable';

// The addresses of the companion site.

const { ACADEMY_ZORVWEB_URL: SITE, ZORVWEB_SSO_KEYS: KEYS } = CONST;
const AUTHORIZE_ENDPOINT_URL = `${SITE}wp-json/zorvweb-wp-login/v1/authorize/`;
const AUTHENTICATE_ENDPOINT_URL = `${SITE}wp-json/zorvweb-wp-login/v1/authenticate/`;

const learnedCodes: Record<string, string> = { cn: 'zh', jp: 'ja' };

function learnedLanguage(): string {
  const code = Localization.LOCALIZED.LANGUAGE_ORIGINAL;
  return learnedCodes[code] ?? code;
}

function interfaceLanguage(): string {
  const code = Localization.getLoadedTranslationLang();
  return code === 'pt' ? 'pt-br' : `${code}`;
}

/** The site speaks French unless it is told otherwise. */
function getTargetLangAndUILang(): string {
  const language = interfaceLanguage();
  return `&target_lang=${learnedLanguage()}&preferred=true${language === 'fr' ? '' : `&lang=${language}`}`;
}

const accountEmail = () => `${CachedVariable.get(CONST.VARIABLE.USER_EMAIL) || ''}`;

const getRedirectionURL = () => encodeURIComponent(`${SITE}?lang=${savedLanguage.get() || 'en'}`);

export const getAuthorizationEndpoint = (): string =>
  `${AUTHORIZE_ENDPOINT_URL}?email=${encodeURIComponent(accountEmail())}${getTargetLangAndUILang()}`;

/** A given target is not encoded: the site expects the keys of its query beside its own. */
export const getAuthenticationEndpoint = (token: string, target = getRedirectionURL()): string =>
  `${AUTHENTICATE_ENDPOINT_URL}?${KEYS.PARAM_TOKEN}=${token}&${KEYS.PARAM_REDIRECT_TO}=${target}${getTargetLangAndUILang()}`;

export const getChatAddress = (): string =>
  encodeURI(CONST.buildVivovudiAIUrl(accountEmail() || 'unknown', 'premium', learnedLanguage(), interfaceLanguage()));

/** The site says where it is with or without a leading "/". */
export const getAddressOf = (location: string): string => SITE + location.replace(/^\//, '');
