import { clock } from '../../../platform/clock';
import { CONST } from '../../constants/Constants';
import { LocalParams } from '../../device/LocalParams';
import { Localization } from '../../localization/Localization';

/** Version, digest and language of a course's content. Null for what nobody knows. */
export type ContentMarks = { version: string | null; digest: string | null; language: string | null };

const VERSION = 'contentVersion';
const LANGUAGE = 'contentLanguage';
const { LOADED_CONTENT_HASH_PARAM } = CONST;

/** What the build offers for the active course and interface language. */
export const offeredContent = () => ({
  /** The lite and the full edition share a database. */
  course: Localization.getGeneralAppVersion(),
  version: Localization.LOCALIZED.VERSION,
  digest: Localization.LOCALIZED.CONTENT_HASHES[Localization.getContentTranslation()] ?? null,
  language: Localization.getContentTranslation(),
});

/** What the course's database was filled with. Older installations noted one version for all courses. */
export const loadedContent = (course: string): ContentMarks => ({
  version: courseVersion(course) ?? LocalParams.getContentVersionNumber(),
  digest: text(LocalParams.getAppSpecificParam(LOADED_CONTENT_HASH_PARAM, course)),
  language: text(LocalParams.getAppSpecificParam(LANGUAGE, course)),
});

export const courseVersion = (course: string) => text(LocalParams.getAppSpecificParam(VERSION, course));

const text = (value: unknown) => (typeof value === 'string' ? value : null);

const areKnownToDiffer = (one: string | null, other: string | null) => Boolean(one && other && one !== other);

/** The language can change while the app is closed: it may be the phone's. */
export const isOutdated = (loaded: ContentMarks, offered: ContentMarks): boolean =>
  loaded.version !== offered.version ||
  areKnownToDiffer(loaded.digest, offered.digest) ||
  areKnownToDiffer(loaded.language, offered.language);

/** Call it when the content is in the database, and not before. */
export function rememberLoadedContent({ course, version, digest, language }: ReturnType<typeof offeredContent>): void {
  LocalParams.setAppSpecificParam(VERSION, course, version);
  LocalParams.setContentVersionNumber(version);
  LocalParams.setAppSpecificParam(LOADED_CONTENT_HASH_PARAM, course, digest);
  LocalParams.setAppSpecificParam(LANGUAGE, course, language);
  LocalParams.setParam('content-updated-time', `${new Date(clock.now())}`);
}
