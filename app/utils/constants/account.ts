export const AUTH_METHOD = { FACEBOOK: 'fb', EMAIL: 'email', APPLE: 'apple' } as const;

/** Known cards from which on some actions ask for an account. */
export const ACCOUNT = { FORCE_CREATION_AFTER_LEARNING_COUNT: 60 } as const;
/** In the route to the account screen: sync once the account is linked. */
export const SYNC_AFTERWARDS_OPTION = 'syncAfterwards';

export const PARAM_CHANGE_EMAIL_PROCEDURE = 'CHANGE_EMAIL_PROCEDURE';
export const PARAM_USER_EMAIL_VERIFIED = 'isEmailVerified';
export const PARAM_PRIVACY_TERMS_CONSENT = 'accept-terms';
export const PARAM_NEWSLETTER_CONSENT = 'accept-terms-newsletter';
export const PARAM_DONE_FACEBOOK_GDPR_COMPLIANCE = 'done-facebook-gdpr-compliance';

/** What the server is asked for to learn which e-mail domains may register. */
export const CONFIG_KEY_EMAIL_DOMAINS = 'CONF_EMAIL_DOMAINS_';
/** Sent with every sync. */
export const DEVICE_CAPABILITIES: readonly string[] = ['FAVOURITE_CARDS'];

/** Single sign-on of the web companion. */
export const ZORVWEB_SSO_KEYS = {
  /** Names the stored token too, which belongs in protected storage. */
  PARAM_TOKEN: 'token',
  PARAM_REDIRECT_TO: 'redirect_to',
  TOKEN_KEY: 'key',
  TOKE_EXPIRATION: 'expiration',
} as const;
