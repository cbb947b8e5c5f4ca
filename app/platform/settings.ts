/**
 * Hosts, ids and links of one deployment. Each can be set at build time as `VITE_` and its name. By default the sync's
 * server answers at all hosts, and on the app's own address.
 */
const env = import.meta.env ?? {};
const setting = (name: string, fallback = ''): string => env[`VITE_${name}`] ?? fallback;
/** An address to which a path is added that begins with "/". Given with a closing one, it loses that. */
const base = (name: string, fallback = ''): string => setting(name, fallback).replace(/\/$/, '');
/** An address that closes with "/". Given without, it gets one. */
const folder = (name: string, fallback = ''): string => {
  const address = base(name, fallback);
  return address && `${address}/`;
};
// Unit tests and scripts have no page.
export const origin = globalThis.location?.origin ?? 'http://localhost:5173';

const syncHost = base('SYNC_HOST', origin);
const storageHost = folder('STORAGE_HOST', `${syncHost}/api/storage/`);
const messagesHost = folder('MESSAGES_HOST', `${syncHost}/api/messages/`);
const newsHost = folder('NEWS_HOST', `${syncHost}/api/news/`);

export const settings = {
  /** Sync, accounts and configuration. */
  syncHost,
  /** The same server under a second address, for Android phones that do not accept the certificate of the first. */
  syncFallbackHost: base('SYNC_FALLBACK_HOST', syncHost),
  /** Usage statistics. */
  supportHost: folder('SUPPORT_HOST', `${syncHost}/api/support/`),
  /** Newsletter and certificates. */
  utilsHost: base('UTILS_HOST', `${syncHost}/api/utils`),
  /** Export of the latest content. */
  contentHost: base('CONTENT_HOST', `${syncHost}/api/content`),
  /** In-app messages and the FAQ. */
  messagesHost,
  /** In-app messages in the companion site's frame. */
  frameMessagesHost: folder('FRAME_MESSAGES_HOST', messagesHost),
  /** The web companion site, with the chat assistant. Empty for none: only the app's own origin may then frame it. */
  companionHost: folder('COMPANION_HOST'),
  /** The news feeds, one folder a language, and the whole address of the French one. */
  newsHost,
  frenchFeedHost: setting('FRENCH_FEED_HOST', `${newsHost}feed/`),
  /** The rankings of the scoreboard pages. */
  scoreboardHost: folder('SCOREBOARD_HOST', `${syncHost}/api/scores/`),
  /** Pages behind app invitations. */
  inviteHost: base('INVITE_HOST', `${syncHost}/api`),

  /** Object storage; the buckets below lie in it unless they are set apart. */
  storageHost,
  /** The bucket of updated content: a name, not an address. */
  contentBucket: setting('CONTENT_BUCKET', 'content'),
  /** The hosted web builds, one folder a course. */
  webBuildsHost: base('WEB_BUILDS_HOST', `${storageHost}builds`),
  /** The archives of recorded sounds for phones, one folder a course. */
  soundsHost: base('SOUNDS_HOST', `${storageHost}sounds`),
  /** Photographs on the course's cards, by card id. */
  imagesHost: folder('IMAGES_HOST', `${storageHost}images/`),
  /** Pages that change without a new build. */
  dynamicPagesHost: folder('DYNAMIC_PAGES_HOST', `${storageHost}pages/`),

  /** Bilingual dictionary for Chinese and Russian, if there is one, with pages such as "chinese-english/…". */
  dictionaryHost: folder('DICTIONARY_HOST'),
  /** Where words are looked up. "{LANGUAGE}" stands for the code of an edition. */
  wordReferenceLink: base('WORD_REFERENCE_LINK', 'https://www.wordreference.com'),
  wiktionaryLink: base('WIKTIONARY_LINK', 'https://{LANGUAGE}.wiktionary.org'),
  translatorLink: base('TRANSLATOR_LINK', 'https://translate.google.com'),
  webSearchLink: base('WEB_SEARCH_LINK', 'https://www.google.com'),
  tatoebaLink: base('TATOEBA_LINK', 'https://tatoeba.org'),
  twitterLink: base('TWITTER_LINK', 'https://twitter.com'),
  youglishLink: base('YOUGLISH_LINK', 'https://youglish.com'),

  /** "true" in the build for the companion site's frame. A site of another origin cannot set the page's flag `isWeb` itself. */
  isCompanionBuild: setting('COMPANION_BUILD') === 'true',
  /** JSON: for each board and achievement, by its id at Game Center, its ids in the first and the second game at Play Games. */
  playGamesIds: setting('PLAY_GAMES_IDS'),
  /** What the address of a test deployment contains, if there is one: its frame offers the content that is not published yet. */
  testDeploymentMarker: setting('TEST_DEPLOYMENT_MARKER'),

  /** The script of the web-analytics tag, and where it reports to. The page may reach them only while there is an id. */
  analyticsScript: setting('ANALYTICS_SCRIPT', 'https://www.googletagmanager.com/gtag/js'),
  analyticsCollector: setting('ANALYTICS_COLLECTOR', 'https://*.google-analytics.com'),
  /** Web-analytics property; empty for none, as the links below. */
  analyticsId: setting('ANALYTICS_ID'),
  /** Without it Facebook's script is never loaded, and the phones are made without its plugin. */
  facebookAppId: setting('FACEBOOK_APP_ID'),
  /** Sent in place of an address that Apple does not give. */
  applePlaceholderEmail: setting('APPLE_PLACEHOLDER_EMAIL', 'unknown@apple.invalid'),
  videoChannelLink: setting('VIDEO_CHANNEL_LINK'),
  /** For learners of English with that interface language. */
  frenchVideoChannelLink: setting('FRENCH_VIDEO_CHANNEL_LINK'),
  italianVideoChannelLink: setting('ITALIAN_VIDEO_CHANNEL_LINK'),
  photoProfileLink: setting('PHOTO_PROFILE_LINK'),
  podcastLink: setting('PODCAST_LINK'),
  /** The maker's web site. */
  siteLink: folder('SITE_LINK'),
  /** Where the social page lies that the string table names. */
  socialPagesLink: folder('SOCIAL_PAGES_LINK'),
  /** The players of the tutorial video that the string table names. Kindles get the second. */
  youtubePlayerHost: base('YOUTUBE_PLAYER_HOST'),
  vimeoPlayerHost: base('VIMEO_PLAYER_HOST'),
  appStoreLink: base('APP_STORE_LINK', 'https://apps.apple.com'),
  /** The iPhone app's number in that store, the same for every course. Install attribution needs it. */
  appStoreId: setting('APP_STORE_ID'),
  /** The App Store's page with all courses, where a client's edition sends those who ask for another. */
  allCoursesLink: setting('ALL_COURSES_LINK'),
  /** The store's page of a course's Android app: `VITE_ANDROID_APP_LINK_EN_VORL` for "en-vorl". */
  androidAppLink: (course: string) => setting(`ANDROID_APP_LINK_${course.replaceAll('-', '_').toUpperCase()}`),
};
