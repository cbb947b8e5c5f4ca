import * as account from './account';
import * as cards from './cards';
import * as categories from './categories';
import * as courses from './courses';
import * as events from './events';
import * as languages from './languages';
import * as limits from './limits';
import * as notifications from './notifications';
import * as pages from './pages';
import * as parameters from './parameters';
import * as servers from './servers';
import * as statistics from './statistics';
import * as steps from './steps';
import * as variables from './variables';

/** The app's one table of fixed values. Every export of the topic files is a member. */
export const CONST = {
  ...account,
  ...cards,
  ...categories,
  ...courses,
  ...events,
  ...languages,
  ...limits,
  ...notifications,
  ...pages,
  ...parameters,
  ...servers,
  ...statistics,
  ...steps,
  ...variables,
} as const;
