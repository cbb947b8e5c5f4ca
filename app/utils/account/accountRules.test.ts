/*
 * Checks the fault keys of both validators under different editions, by writing the edition's
 * settings into Localization.LOCALIZED before each call.
 */
import { expect, it } from 'vitest';
import { Localization } from '../localization/Localization';
import { replaceStrings } from '../localization/STR';
import { validateEmail, validatePassword } from './accountRules';

// validateEmail names the domain fault only if the string table has a text for it.
replaceStrings({ emailNotValidDomain: 'Not this domain' });

// With mandatory verification an empty list admits no foreign domain, while "*" admits them all. A
// listed domain does not cover its subdomains.
it.each([
  // the edition's domains, verification is mandatory, address → fault
  [[], false, 'ana@anywhere.example', undefined],
  [[], false, 'ana@', 'emailNotValid'],
  [[], true, 'ana@anywhere.example', 'emailNotValidDomain'],
  [['*'], true, 'ana@anywhere.example', undefined],
  [['firm.example'], false, 'ana@firm.example', undefined],
  [['firm.example'], false, 'ana@server.example', undefined],
  [['firm.example'], false, 'ana@mail.firm.example', 'emailNotValidDomain'],
])('with the domains %j and verification %s, %s has the fault %s', (domains, isMandatory, email, fault) => {
  Object.assign(Localization.LOCALIZED, { VALID_EMAIL_DOMAINS: domains, IS_EMAIL_VERIFICATION_MANDATORY: isMandatory });
  expect(validateEmail(email, ['server.example'])?.key).toBe(fault);
});

// "secre7.x" has 8 characters, one too few, and the padded one has 51, one too many. The hyphen is
// not among the permitted signs. "ana" is the part before the @, and is compared with its case.
it.each([
  [false, 'abc', 'passwordMinimumLengthMsg'],
  [false, 'a ñ ', undefined],
  [true, 'secre7.x', 'passwordMinimumLengthMsg'],
  [true, 'secre7.xy', undefined],
  [true, 'secre7xyz', 'invalidPasswordPolicy'],
  [true, 'secret.xy', 'invalidPasswordPolicy'],
  [true, 'secre7.x-', 'invalidPasswordPolicy'],
  [true, 'secre7.'.padEnd(51, 'x'), 'invalidPasswordPolicy'],
  [true, 'secre7.ana', 'invalidPasswordPolicy'],
  [true, 'secre7.ANA', undefined],
])('with secure passwords %s, "%s" has the fault %s', (isSecure, password, fault) => {
  Object.assign(Localization.LOCALIZED, { USE_SECURE_PASSWORDS: isSecure });
  expect(validatePassword(password, 'ana@school.example')?.key).toBe(fault);
});
