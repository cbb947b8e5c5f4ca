import * as account from './dynstr/account';
import * as buttons from './dynstr/buttons';
import * as choices from './dynstr/choices';
import * as forms from './dynstr/forms';
import * as identity from './dynstr/identity';
import * as installedApp from './dynstr/installedApp';
import * as languages from './dynstr/languages';
import * as links from './dynstr/links';
import * as objective from './dynstr/objective';
import * as stores from './dynstr/stores';
import * as texts from './dynstr/texts';

/**
 * Texts that depend on the course, the interface language, the learner and the device, by topic. Nothing is kept: each call
 * answers what holds now. Content asks for some of them by name: `DAOProxy` lists which.
 */
export const DynSTR = {
  ...account,
  ...buttons,
  ...choices,
  ...forms,
  ...identity,
  ...installedApp,
  ...languages,
  ...links,
  ...objective,
  ...stores,
  ...texts,
};
