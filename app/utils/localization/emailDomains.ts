import { active } from './active';

type HostedEdition = (typeof active.LOCALIZED.FURTHER_HOSTED_APP_DOMAINS)[number];

/** Only the part after the last "@" is the domain: anyone can put a firm's name before it. */
const domainOf = (email: string) => email.slice(email.lastIndexOf('@') + 1).toLowerCase();

/** Whether an account may have this address, by the course's list and the server's. */
export function isEmailDomainAllowed(email: string, serverDomains: string[] = []): boolean {
  const domain = domainOf(email);
  return [...active.LOCALIZED.VALID_EMAIL_DOMAINS, ...serverDomains].some((one) => one === '*' || one.toLowerCase() === domain);
}

/** The client firm's edition that the address belongs to, by its domain or a part of it. */
export function findHostedEdition(email: string): HostedEdition | undefined {
  const domain = `.${domainOf(email)}`;
  return active.LOCALIZED.FURTHER_HOSTED_APP_DOMAINS.find(({ domains }) => domains.some((one) => domain.endsWith(`.${one.toLowerCase()}`)));
}
