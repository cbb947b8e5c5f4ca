import { Logger } from '../base/Logger';
import { CONST } from '../constants/Constants';
import { active } from './active';
import { type Localized, readLocalized } from './LocalizedRecord';
import { readJson } from './readJson';

let shipped = active.LOCALIZED;

/** Reads the record of the build's own course and makes that course the active one. */
export async function loadShippedLocalized(): Promise<void> {
  shipped = await fetchLocalized('data/localized.json');
  active.LOCALIZED = shipped;
  active.previousLocalized = shipped;
}

export const getOriginallyShippedLocalized = (): Localized => shipped;

/** A lite build in which a full course is active now. */
export const wasOriginallyLiteApp = (): boolean => shipped.LITE_VERSION && !active.LOCALIZED.LITE_VERSION;

const generalId = ({ LANGUAGE_ORIGINAL, TYPE_VERSION }: Localized) => LANGUAGE_ORIGINAL + (TYPE_VERSION ? `-${TYPE_VERSION}` : '');
const courseId = (record: Localized) => generalId(record) + (record.LITE_VERSION ? '-lite' : '');

/** Id of the active course, such as "es", "en-vorl" or "fr-lite". It names folders, the database and settings. */
export const getAppVersion = (): string => courseId(active.LOCALIZED);

/** Id of the build's own course. */
export const getOriginalAppVersion = (): string => courseId(shipped);

/** Id of the active course, whether its edition is the lite one or not. */
export const getGeneralAppVersion = (): string => generalId(active.LOCALIZED);

/** The same, but none for the build's own course: what a device notes of that one needs no id in its key. */
export const getGuestCourseId = (): string | undefined =>
  getGeneralAppVersion() === generalId(shipped) ? undefined : getGeneralAppVersion();

/** Where a phone keeps the downloaded content of the active course, from the root of the app's files. */
export const getIOSrelativeDownloadedContentPath = (): string => `Kavatrilo/${getAppVersion()}/content`;

/**
 * Whether the app knows the course. Ask before a course id from a link, a message or a server
 * becomes part of a path, an address or a key.
 */
export function isKnownCourse(id: string): boolean {
  const courses = CONST.getSupportedAppsList(false).flatMap(({ apps }) => apps.map(({ app }) => app));
  const hosted = [active.LOCALIZED, shipped].flatMap((record) => record.FURTHER_HOSTED_APP_DOMAINS.map(({ app }) => app));
  return courses.includes(id.replace(/-lite$/, '')) || hosted.includes(id);
}

export function getLocalizedJSONPath(id: string): string {
  if (!isKnownCourse(id)) throw new Error('Unknown course');
  return `data/localized/localized-${id}.json`;
}

/** The record of another course. The active course stays. */
export const getLocalizedJSONFetchOnly = async (id: string): Promise<Localized> => fetchLocalized(getLocalizedJSONPath(id));

async function fetchLocalized(path: string): Promise<Localized> {
  try {
    return readLocalized(await readJson(path));
  } catch (error) {
    Logger.error(`Error while loading : ${path}`);
    throw error;
  }
}
