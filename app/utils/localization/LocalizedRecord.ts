const flag = (value: unknown): boolean => value === true;
const text = (value: unknown): string => (typeof value === 'string' ? value : '');
const digits = (value: unknown): string => (/^\d+$/.test(String(value)) ? String(value) : '');
const list = (value: unknown): unknown[] => (Array.isArray(value) ? value : []);
const texts = (value: unknown): string[] => list(value).filter((one) => typeof one === 'string');
const textsByName = (value: unknown): Record<string, string> =>
  Object.fromEntries(Object.entries(Object(value)).filter(([, one]) => typeof one === 'string')) as Record<string, string>;
const idLists = (value: unknown): Record<string, string>[] => list(value).map(textsByName);

const member = (value: unknown, name: string): unknown => (value as Record<string, unknown> | null)?.[name];
const hostedEditions = (value: unknown) =>
  list(value).map((edition) => ({
    app: text(member(edition, 'app')),
    lang: text(member(edition, 'lang')),
    domains: texts(member(edition, 'domains')),
  }));

const keys = {
  /** Of the build and its content: a major and a minor number. Decides whether the local database is built anew. */
  VERSION: text,
  SOUND_VERSION: text,
  BETA: flag,
  /** The learned language. "cn" and "jp" stand for Chinese and Japanese. */
  LANGUAGE_ORIGINAL: text,
  /** The variant of the course, null for the general one. */
  TYPE_VERSION: (value: unknown) => text(value) || null,
  /** The interface languages; a monolingual course has none. */
  TRANSLATION_AVAILABLE: texts,
  WORDREFERENCE_AVAILABILITY: texts,
  SOUND_SYNTHESIS: flag,
  LITE_VERSION: flag,
  OBJECTIVE_KNOWN: flag,
  FACEBOOK_PROJECT_ID: text,
  HAS_PRONOUNCIATION: flag,
  HAS_LEVEL_TEST: flag,
  HAS_LEADERBOARD: flag,
  HAS_PACKS: flag,
  IS_EMAIL_VERIFICATION_MANDATORY: flag,
  /** "*" stands for any domain. */
  VALID_EMAIL_DOMAINS: texts,
  /** Each entry maps a bundle id to a store id. */
  APP_STORE_IDS: idLists,
  /** First the lite edition's, then the full edition's. */
  CONTAINER_APPS_STORE_IDS: idLists,
  PLAY_STORE_ID: text,
  FB_INVITE_APPLINKS: idLists,
  /** Build time in seconds since the epoch, empty when it is not known. */
  BUILD_NUMBER: digits,
  /** The course is the base of a build that can host other courses. */
  CONTAINER_APP: flag,
  /** The content of the course ships with the build that hosts it. */
  HOSTED_APP: flag,
  FURTHER_HOSTED_APP_DOMAINS: hostedEditions,
  /** The edition is made for a client firm. */
  B2B: flag,
  TEST_ONLY: flag,
  APPSFLYER_KEY: text,
  /** Digest of the shipped content, by interface language. */
  CONTENT_HASHES: textsByName,
  /** Ids of the courses that the build has, its own first. Only the shipped record lists them. */
  BUILT_COURSES: texts,
  EXCLUDE_DIALOGS: flag,
  DISABLE_REMOTE_PUSH_NOTIFICATIONS: flag,
  USE_SECURE_PASSWORDS: flag,
  OVERRIDE_EXPORT_URL: text,
  HAS_CUSTOM_PALLET: flag,
  HAS_LOGO: flag,
  IS_BRANDING_APP: flag,
};

/** What describes a course and the edition that teaches it. */
export type Localized = { readonly [Key in keyof typeof keys]: ReturnType<(typeof keys)[Key]> };

/** A key that is missing or of the wrong type gets its default; keys that nobody knows are left out. */
export const readLocalized = (json: object): Localized =>
  Object.fromEntries(Object.entries(keys).map(([key, read]) => [key, read(member(json, key))])) as Localized;
