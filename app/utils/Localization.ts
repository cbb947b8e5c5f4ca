import { active } from './localization/active';
import * as course from './localization/course';
import * as courseIds from './localization/courseIds';
import * as courseRecord from './localization/courseRecord';
import * as dates from './localization/dates';
import * as durations from './localization/durations';
import * as emailDomains from './localization/emailDomains';
import { appendOriginalLangToBody, updateCSS } from './localization/page';
import * as start from './localization/start';
import * as strings from './localization/strings';

/** The active course, and the interface language it is explained in. */
export const Localization = Object.assign(active, {
  ...course,
  ...courseIds,
  ...courseRecord,
  ...dates,
  ...durations,
  ...emailDomains,
  ...start,
  ...strings,
  appendOriginalLangToBody,
  updateCSS,
});
