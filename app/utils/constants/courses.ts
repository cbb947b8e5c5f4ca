interface CourseEntry {
  app: string;
  description: string;
  /** E-mail domains of the accounts that see the course; absent for everyone. */
  conditional_display?: string[];
}
export interface CourseGroup {
  lang: string;
  apps: CourseEntry[];
}

const single = (lang: string, description: string): CourseGroup => ({ lang, apps: [{ app: lang, description }] });

const buildCourseList = (): CourseGroup[] => [
  {
    lang: 'en',
    apps: [
      { app: 'en', description: 'General' },
      { app: 'en-vorl', description: 'Business' },
      { app: 'en-dravi', description: 'DRAVI exam' },
      { app: 'en-dravo', description: 'DRAVO exam' },
      { app: 'en-quemb', description: 'Medical' },
    ],
  },
  {
    lang: 'es',
    apps: [
      { app: 'es', description: 'General' },
      { app: 'es-vorl', description: 'Business' },
    ],
  },
  single('fr', 'French'),
  single('pt', 'Portuguese'),
  single('it', 'Italian'),
  single('de', 'German'),
  single('ru', 'Russian'),
  single('cn', 'Chinese'),
  single('jp', 'Japanese'),
  single('ko', 'Korean'),
  single('ar', 'Arabic'),
];

/** The courses to switch to. Lite builds also offer the hosted editions; those of other languages are left out. */
export const getSupportedAppsList = (isLite: boolean, hosted: readonly CourseGroup[] = []): CourseGroup[] => {
  const added = isLite ? hosted : [];
  return buildCourseList().map(({ lang, apps }) => ({
    lang,
    apps: [...apps, ...added.filter((group) => group.lang === lang).flatMap((group) => group.apps)],
  }));
};

export const getSupportedLanguagesToLearn = () => buildCourseList().map(({ lang }) => lang);

const HOSTED_CLIENT_EDITIONS = ['en-vyx', 'en-nuvk', 'en-vorl-tirsa'];
/** Answers for any course, also while another course's record is loaded. */
export const isB2BAppName = (course: string) => HOSTED_CLIENT_EDITIONS.includes(course);

export const EXAMS_APPS = { NONE: 0, DRAVO: 1, DRAVI: 2, DRAVO_STR: 'dravo', DRAVI_STR: 'dravi' } as const;
export const EXAMS_HELP_INDEX = {
  [EXAMS_APPS.DRAVO]: '#explore/1/778092',
  [EXAMS_APPS.DRAVI]: '#explore/1/809005',
} as const;

export const SWITCH_APPS = {
  /** Taken where a course gives no language of its own. */
  BASE_LANGUAGE: 'en',
  /** The interface language that a monolingual course reports. */
  SINGLE_TRANSLATION: 'all',
  PREVIOUS_APP: 'previous_app',
  /** On the device only, beside the synced variable of the same name. */
  PARAM_NUM_TIMES_APP_STARTED: 'TotalAppUsages',
} as const;

// Content versions from which something holds. The numbers compare as decimals, the texts as written.
export const ZORV_IOS_APPS_MERGE_HISTORICAL_VERSION = 10.2;
export const ZORV_SOUND_FILE_CHECK_HISTORICAL_VERSION = 10.4;
export const ZORV_IOS_APPS_SUBSCRIPTION_HISTORICAL_VERSION = '10.70';
export const CHROME_NO_WEB_SQL_VERSION = 97;

export const FORCE_CONTENT_UPGRADE_CHECK_OR_DB_RELOAD_VERSIONS = { APP_VERSIONS: [{ PREVIOUS: '10.60', NEXT: '10.70' }] } as const;
export const doesCurrentVersionApplyForDBReloadOrForcedUpgrade = (found: string, running: string) => {
  // Some records were written with the shorter form.
  const previous = found === '10.6' ? '10.60' : found;
  return FORCE_CONTENT_UPGRADE_CHECK_OR_DB_RELOAD_VERSIONS.APP_VERSIONS.some((pair) => pair.PREVIOUS === previous && pair.NEXT === running);
};
