import * as account from './constants/account';
import * as cards from './constants/cards';
import * as categories from './constants/categories';
import * as courses from './constants/courses';
import * as events from './constants/events';
import * as languages from './constants/languages';
import * as limits from './constants/limits';
import * as notifications from './constants/notifications';
import * as pages from './constants/pages';
import * as parameters from './constants/parameters';
import * as servers from './constants/servers';
import * as statistics from './constants/statistics';
import * as steps from './constants/steps';
import * as variables from './constants/variables';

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
