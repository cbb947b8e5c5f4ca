/*
 * Decides whether an address and a password fit the edition. The validators answer the key of a
 * text and its values, or undefined when nothing is wrong, and read the edition's settings at each
 * call.
 */
import type { TableText } from '../base/DialogParams';
import { Util } from '../base/Util';
import { Localization } from '../localization/Localization';
import { STR } from '../localization/STR';

const MINIMUM_PASSWORD_LENGTH = 4;
const SECURE_PASSWORDS_MINIMUM_LENGTH = 9;
/**
 * Needs a digit and one of the listed signs, and permits nothing but these and unaccented letters.
 * Its 9 repeats the minimum length above: change both together.
 */
const SECURE_PASSWORD = /^(?=.*\d)(?=.*[.!@#$%^&*])[A-Za-z\d.!@#$%^&*]{9,50}$/;

export function isAccountRegistrationDomainLimited(): boolean {
  const { VALID_EMAIL_DOMAINS, IS_EMAIL_VERIFICATION_MANDATORY } = Localization.LOCALIZED;
  // Mandatory verification limits the domains even when the list is empty.
  return VALID_EMAIL_DOMAINS.length > 0 || IS_EMAIL_VERIFICATION_MANDATORY;
}

export const sanitiseEmail = (typed: string): string => typed.trim().toLowerCase();

/** What is wrong with the address, if anything. `serverDomains` are allowed beside the edition's own. */
export function validateEmail(email: string, serverDomains?: string[]): TableText | undefined {
  if (!Util.isValidEmail(email)) return { key: 'emailNotValid' };
  // Without a limit the domain is not looked at, so serverDomains has no effect then.
  if (!isAccountRegistrationDomainLimited() || Localization.isEmailDomainAllowed(email, serverDomains)) return undefined;
  return { key: STR.emailNotValidDomain ? 'emailNotValidDomain' : 'emailNotValid' };
}

/** What is wrong with the password, if anything. */
export function validatePassword(password: string, email: string): TableText | undefined {
  const { USE_SECURE_PASSWORDS } = Localization.LOCALIZED;
  const least = USE_SECURE_PASSWORDS ? SECURE_PASSWORDS_MINIMUM_LENGTH : MINIMUM_PASSWORD_LENGTH;
  // Length comes first, so a short password gets the message with the number: "abc" gives 4, or 9
  // with secure passwords.
  if (password.length < least) return { key: 'passwordMinimumLengthMsg', values: { 0: least } };
  const isSecure = SECURE_PASSWORD.test(password) && !password.includes(email.split('@')[0]!);
  return USE_SECURE_PASSWORDS && !isSecure ? { key: 'invalidPasswordPolicy' } : undefined;
}
