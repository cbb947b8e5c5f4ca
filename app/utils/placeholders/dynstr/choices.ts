import { CONST } from '../../constants/Constants';
import type { CourseGroup } from '../../constants/courses';
import { Localization } from '../../localization/Localization';
import { STR } from '../../localization/STR';
import { getAppFullNameLabel, getLanguageName } from './languages';
import { upperFirst } from './upperFirst';

// Languages and courses to choose from, with their names.

type Choice = { name: string; label?: string };

const withName = (name: string): Choice => ({ name, label: getLanguageName(name) });

export const getSupportedTranslationWithLabel = (): Choice[] => Localization.getSupportedTranslation().map(withName);

/** The same with one language put in another's place, at the end. */
export const getSupportedTranslationWithLabelExtended = (excluded?: string, added?: string): Choice[] =>
  Localization.getSupportedTranslationExtended(excluded, added).map(withName);

export const getSupportedOriginalLanguagesWithLabel = (): Choice[] =>
  CONST.getSupportedLanguagesToLearn().map((name) => ({ name, label: upperFirst(getLanguageName(name)) }));

/** A course, or the heading of those that follow it. */
export type CourseChoice = {
  name: string;
  lang: string;
  label?: string;
  isOptGroup: boolean;
  /** E-mail domains of the accounts that see the course; null for everyone. */
  conditional_display?: string[] | null;
};

/** All courses by language. Languages with one course share the last group. */
export function getSupportedAppsWithLabel(isLite: boolean): CourseChoice[] {
  const groups = CONST.getSupportedAppsList(isLite, hostedEditions());
  const singles = groups.flatMap(({ apps }) => (apps.length === 1 ? apps : []));
  return [...groups, { lang: 'others', apps: singles }].filter(({ apps }) => apps.length > 1).flatMap(withHeading);
}

function hostedEditions(): CourseGroup[] {
  const editions = Localization.LOCALIZED.FURTHER_HOSTED_APP_DOMAINS;
  return [...new Set(editions.map(({ lang }) => lang))].map((lang) => ({
    lang,
    apps: editions
      .filter((edition) => edition.lang === lang)
      .map(({ app, domains }) => ({ app, description: 'Generic', conditional_display: domains })),
  }));
}

function withHeading({ lang, apps }: CourseGroup): CourseChoice[] {
  const heading = lang === 'others' ? STR.otherLanguagesLabel : getAppFullNameLabel(lang, lang);
  return [
    { name: lang, lang, label: heading, isOptGroup: true },
    ...apps.map(({ app, description, conditional_display = null }) => {
      const label = description === 'General' ? generalLabel(lang) : getAppFullNameLabel(app, lang);
      return { name: app, lang, label: `- ${label}`, isOptGroup: false, conditional_display };
    }),
  ];
}

const generalLabel = (language: string) => STR.genericLanguageLabel.replace('{LANG}', () => upperFirst(getLanguageName(language)) ?? '');
