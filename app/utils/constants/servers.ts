/*
 * Turns the configured hosts into the addresses of content files, sounds, permission pages and web
 * services; nothing here sends a request. Most addresses start as a template whose placeholders
 * `fill` replaces, and a placeholder without a value stays in the text as it is. The getters for a
 * course switch only choose a folder and leave the rest to `getUpdatedContentLocation`.
 */
import { settings } from '../../platform/settings';

type PlatformName = 'web' | 'android' | 'ios';

export const zorvSyncBaseUrl = settings.syncHost;
export const zorvSyncFallbackURL = settings.syncFallbackHost;
export const ZORV_GET_APPS_FOR_USER_URL = `${zorvSyncBaseUrl}/content/getUserAppsInfo?`;
export const zorvSupportURL = settings.supportHost;
export const zorvUtilsBaseURL = settings.utilsHost;
export const ZORV_CONTENT_BASE_URL = settings.contentHost;
export const ZORV_FAQ_URL = settings.messagesHost;
export const ACADEMY_ZORVWEB_URL = settings.companionHost;
/**
 * The path follows the host directly, so `settings.companionHost` has to end in "/". The
 * placeholders stand in square brackets here and in braces in the storage templates; `fill`
 * accepts both.
 */
export const VIVOVUDI_AI_URL = `${ACADEMY_ZORVWEB_URL}vivovudi/?immersive_mode=true&zorv_app_email=[USER]&zorv_app_type=[TYPE]&zorv_container=mobile_app&target_lang=[TARGET_LANG]&preferred=true`;
export const ZORV_S3_BUCKET_URL = settings.webBuildsHost;
export const DYNAMIC_PAGE_SERVER_URL = settings.dynamicPagesHost;
/**
 * Unlike the address above, this one brings its own "/", so the invite host is expected without
 * one at its end.
 */
export const remoteAppLinkURL = `${settings.inviteHost}/static/app_invite/`;

export const ZORV_UPDATED_CONTENT_S3 = {
  S3_URL: settings.storageHost,
  BUCKET_NAME: settings.contentBucket,
  CHECK_FOR_UPDATES_INTERVAL_IN_DAYS: 2,
} as const;
export const ZORV_UPDATED_CONTENT_S3_TIMESTAMP = '{CONTENT_LOCATION}/{PLATFORM}/{FOLDER}/timestamp.txt';
export const ZORV_UPDATED_CONTENT_S3_SOUND_VERSION_FILE = '{CONTENT_LOCATION}/{PLATFORM}/{FOLDER}/sound_version.txt';
export const ZORV_UPDATED_CONTENT_S3_LOCATION = '{CONTENT_LOCATION}/{PLATFORM}/{FOLDER}/zorv_content_{TRANSLATION}_{LANG}.json';
export const ZORV_LITE_IOS_APPS_SOUNDS_LOCATION_S3 = '{S3_BUCKET}/{VERSION}/data/assets/sounds/{ORIGINAL}/sound/{SOUND_NAME}';

/** Inside a course's folder: what a switch to the course loads, and what test builds load. */
export const ZORV_SWITCH_APPS_S3_CONTENT_FOLDER_SUFFIX = 'sw';
export const ZORV_WITCH_APPS_S3_CONTENT_FOLDER_SUFFIX_TEST_ONLY = 'swto';

/** Fills "{NAME}" and "[NAME]", in one pass, so that a value is never taken for a placeholder. */
const fill = (template: string, values: Record<string, string>) =>
  template.replace(/[{[](\w+)[}\]]/g, (placeholder, name) => values[name] ?? placeholder);
/**
 * Nothing is put between the two settings, so a separating "/" has to be part of one of them. The
 * templates add the "/" that follows the bucket.
 */
const CONTENT_LOCATION = ZORV_UPDATED_CONTENT_S3.S3_URL + ZORV_UPDATED_CONTENT_S3.BUCKET_NAME;

export const getUpdatedContentTimestamp = (platform: PlatformName, folder: string) =>
  fill(ZORV_UPDATED_CONTENT_S3_TIMESTAMP, { CONTENT_LOCATION, PLATFORM: platform, FOLDER: folder });

/**
 * In the file name the translation comes before the course: platform "ios", folder and course
 * "es", translation "en" end in "/ios/es/zorv_content_en_es.json". The folder is passed apart from
 * the course because it can be a subfolder of it.
 */
export const getUpdatedContentLocation = (platform: PlatformName, folder: string, course: string, translation: string) =>
  fill(ZORV_UPDATED_CONTENT_S3_LOCATION, {
    CONTENT_LOCATION,
    PLATFORM: platform,
    FOLDER: folder,
    TRANSLATION: translation,
    LANG: course,
  });

/**
 * For "web", "en-vorl" and "fr" the address ends in
 * "/web/en-vorl/sw/zorv_content_fr_en-vorl.json".
 */
export const getUpdatedContentForAppSwitchingLocation = (platform: PlatformName, course: string, translation: string) =>
  getUpdatedContentLocation(platform, `${course}/${ZORV_SWITCH_APPS_S3_CONTENT_FOLDER_SUFFIX}`, course, translation);

export const getUpdatedContentTestOnlyForAppSwitchingLocation = (platform: PlatformName, course: string, translation: string) =>
  getUpdatedContentLocation(platform, `${course}/${ZORV_WITCH_APPS_S3_CONTENT_FOLDER_SUFFIX_TEST_ONLY}`, course, translation);

/**
 * Looks in the same folders as the content getters, so that the sound version belongs to the
 * content beside it. For "es" the folder is "es" by default, "es/sw" for a switch and "es/swto"
 * for test content.
 */
export const getUpdatedContentSoundVersion = (platform: PlatformName, course: string, isAppSwitch = false, isTestOnly = false) => {
  const suffix = isTestOnly ? ZORV_WITCH_APPS_S3_CONTENT_FOLDER_SUFFIX_TEST_ONLY : ZORV_SWITCH_APPS_S3_CONTENT_FOLDER_SUFFIX;
  // `isTestOnly` wins when both flags are set, and it selects the subfolder even without
  // `isAppSwitch`.
  const folder = isTestOnly || isAppSwitch ? `${course}/${suffix}` : course;
  return fill(ZORV_UPDATED_CONTENT_S3_SOUND_VERSION_FILE, { CONTENT_LOCATION, PLATFORM: platform, FOLDER: folder });
};

/** `course` is the course id without "-lite". */
export const getS3LiteIOSAppsSoundLocation = (soundName: string, course: string, learned: string) =>
  fill(ZORV_LITE_IOS_APPS_SOUNDS_LOCATION_S3, {
    S3_BUCKET: ZORV_S3_BUCKET_URL,
    VERSION: course,
    ORIGINAL: learned,
    SOUND_NAME: soundName,
  });

export const getNotificationsPermissionsFileS3Location = (course: string) => `${ZORV_S3_BUCKET_URL}/${course}/permissions.html`;

/** The values go in as they are: whoever opens the address encodes it as a whole. */
export const buildVivovudiAIUrl = (email: string, type: string, target: string, translation: string) => {
  const address = fill(VIVOVUDI_AI_URL, { USER: email, TYPE: type, TARGET_LANG: target });
  // French is expressed by leaving `lang` out; "en" appends "&lang=en". The "&" is right because
  // the template already has a query.
  return translation === 'fr' ? address : `${address}&lang=${translation}`;
};
