import { COMPANION_PREFIX } from './checkCredentials';
import { TOKEN_PREFIX } from './tokens';

export const MIN_PASSWORD_LENGTH = 4;

/** A password that begins like another kind of credential would never be checked as a password. */
export const isAllowedPassword = (password: string): boolean =>
  password.length >= MIN_PASSWORD_LENGTH && ![TOKEN_PREFIX, COMPANION_PREFIX].some((prefix) => password.startsWith(prefix));
