/*
 * Checks the two questions asked about an address: whether it may register, which takes the exact
 * domain, and whether it belongs to a hosted edition, which a subdomain does too. Both lists hold
 * `firm.com`, so the rows show where the answers part.
 */
import { expect, it } from 'vitest';
import { Localization } from './Localization';
import { readLocalized } from './LocalizedRecord';

const edition = { app: 'en-firm', lang: 'en', domains: ['firm.com'] };

it.each([
  // address → may register, belongs to the hosted edition
  ['ann@firm.com', true, true],
  ['Ann@Firm.COM', true, true],
  ['ann@paris.firm.com', false, true],
  ['ann@notfirm.com', false, false],
  ['firm.com@stranger.org', false, false],
  ['ann@firm.com@stranger.org', false, false],
  ['ann@firm.com.stranger.org', false, false],
])('%s', (email, isAllowed, isHosted) => {
  Localization.LOCALIZED = readLocalized({ VALID_EMAIL_DOMAINS: ['firm.com'], FURTHER_HOSTED_APP_DOMAINS: [edition] });
  expect(Localization.isEmailDomainAllowed(email)).toBe(isAllowed);
  // Both sides are compared with a dot in front: `.paris.firm.com` ends with `.firm.com`,
  // `.notfirm.com` does not.
  expect(Localization.findHostedEdition(email)?.app).toBe(isHosted ? 'en-firm' : undefined);
});

it("joins the server's domains with the record's, and takes * for any", () => {
  Localization.LOCALIZED = readLocalized({ VALID_EMAIL_DOMAINS: ['firm.com'] });
  // The record lacks `new.org`, so the server's list alone lets it in.
  expect(Localization.isEmailDomainAllowed('ann@new.org', ['new.org'])).toBe(true);
  Localization.LOCALIZED = readLocalized({ VALID_EMAIL_DOMAINS: ['*'] });
  expect(Localization.isEmailDomainAllowed('ann@new.org')).toBe(true);
});
