import { active } from './active';

type HostedEdition = (typeof active.LOCALIZED.FURTHER_HOSTED_APP_DOMAINS)[number];

/** Only the part after the last "@" is the domain: anyone can put a firm's name before it. */
const domainOf = (email: string) => email.slice(email.lastIndexOf('@') + 1).toLowerCase();

/** Whether an account may have this address, by the course's list and the server's. */
export function isEmailDomainAllowed(email: string, serverDomains: string[] = []): boolean {
  const domain = domainOf(email);
  return [...active.LOCALIZED.VALID_EMAIL_DOMAINS, ...serverDomains].some((one) => one === '*' || one.toLowerCase() === domain);
}

/** Whether the address has one of these domains, or a domain below it. */
export const isOfDomains = (email: string, domains: string[]): boolean =>
  domains.some((one) => `.${domainOf(email)}`.endsWith(`.${one.toLowerCase()}`));

/** The client firm's edition that the address belongs to. */
export const findHostedEdition = (email: string): HostedEdition | undefined =>
  active.LOCALIZED.FURTHER_HOSTED_APP_DOMAINS.find(({ domains }) => isOfDomains(email, domains));
