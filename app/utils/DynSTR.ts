import * as account from './dynstr/account';
import * as choices from './dynstr/choices';
import * as identity from './dynstr/identity';
import * as languages from './dynstr/languages';
import * as links from './dynstr/links';
import * as objective from './dynstr/objective';

/**
 * Texts that depend on the course, the interface language, the learner and the device, by topic. Nothing is kept: each call
 * answers what holds now. Content asks for some of them by name: `DAOProxy` lists which.
 */
export const DynSTR = {
  ...account,
  ...choices,
  ...identity,
  ...languages,
  ...links,
  ...objective,
};
