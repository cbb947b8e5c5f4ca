import { CONST } from '../../Constants';
import { Localization } from '../../Localization';
import { LocalParams } from '../../LocalParams';

/** Version and digest of a course's content. Null for what nobody knows. */
export type ContentMarks = { version: string | null; digest: string | null };

const VERSION = 'contentVersion';
const { LOADED_CONTENT_HASH_PARAM } = CONST;

/** What the build offers for the active course and interface language. */
export const offeredContent = () => ({
  /** The lite and the full edition share a database. */
  course: Localization.getGeneralAppVersion(),
  version: Localization.LOCALIZED.VERSION,
  digest: Localization.LOCALIZED.CONTENT_HASHES[Localization.getContentTranslation()] ?? null,
});

/** What the course's database was filled with. Older installations noted one version for all courses. */
export const loadedContent = (course: string): ContentMarks => ({
  version: text(LocalParams.getAppSpecificParam(VERSION, course)) ?? LocalParams.getContentVersionNumber(),
  digest: text(LocalParams.getAppSpecificParam(LOADED_CONTENT_HASH_PARAM, course)),
});

const text = (value: unknown) => (typeof value === 'string' ? value : null);

/** A digest says something only when both are known. */
export const isOutdated = (loaded: ContentMarks, offered: ContentMarks): boolean =>
  loaded.version !== offered.version || Boolean(loaded.digest && offered.digest && loaded.digest !== offered.digest);

/** Call it when the content is in the database, and not before. */
export function rememberLoadedContent({ course, version, digest }: ReturnType<typeof offeredContent>): void {
  LocalParams.setAppSpecificParam(VERSION, course, version);
  LocalParams.setContentVersionNumber(version);
  if (digest) LocalParams.setAppSpecificParam(LOADED_CONTENT_HASH_PARAM, course, digest);
}
