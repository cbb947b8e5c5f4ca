import { active } from './active';
import * as course from './course';
import * as courseIds from './courseIds';
import * as courseRecord from './courseRecord';
import * as dates from './dates';
import * as durations from './durations';
import * as emailDomains from './emailDomains';
import { appendOriginalLangToBody, updateCSS } from './page';
import * as start from './start';
import * as strings from './strings';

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
