import { CONST } from '../constants/Constants';

// What a course's id tells by itself. No record is asked, so these serve for any course.

const { DRAVI_STR, DRAVO_STR } = CONST.EXAMS_APPS;
const withoutLite = (id: string) => id.replace('-lite', '');

export const isAppExamApp = (id: string): boolean => id.includes(DRAVI_STR) || id.includes(DRAVO_STR);
export const isQuembApp = (id: string): boolean => id.includes('quemb');

// Whether the course's language has such a variant.
export const hasExamVersion = (id: string): boolean => id.startsWith('en');
export const hasQuembVersion = hasExamVersion;
export const hasVorlVersion = (id: string): boolean => id.startsWith('en') || id.startsWith('es');

/** The same course, at least once as its lite edition. */
export const isAnotherVersionOfSameApp = (one: string, other: string): boolean =>
  [one, other].some((id) => id.includes('-lite')) && withoutLite(one) === withoutLite(other);
