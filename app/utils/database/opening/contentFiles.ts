import { clock } from '../../../platform/clock';
import { files } from '../../../platform/files/files';
import { gunzip } from '../../../platform/files/gunzip';
import { CONST } from '../../constants/Constants';
import { Device } from '../../device/Device';
import { Localization } from '../../localization/Localization';
import { type ContentKind, contentKind } from './contentKind';
import type { Content } from './contentStatements';
import { isWhole } from './isWhole';

/** Why there is no content: it cannot be fetched, it is not what it should be, or its course is no longer the active one. */
export type ContentErrorCode = 'unreachable' | 'damaged' | 'otherCourse';

export class ContentError extends Error {
  readonly code: ContentErrorCode;
  constructor(code: ContentErrorCode, message: string, cause?: unknown) {
    super(message, { cause });
    this.code = code;
  }
}

/** A whole course travels in one file, and a slow network may need its time for it. */
const LIMIT_MS = 120_000;

export const contentFileName = () => `zorv_content_${Localization.getContentTranslation()}_${Localization.getAppVersion()}.json`;

/** The content that came with the app. */
export function readShippedContent(): Promise<Content> {
  // The web build has the packed form. The version keeps a browser from showing an older build's file.
  const suffix = Device.isWeb ? `.gz?${Localization.LOCALIZED.VERSION}` : '';
  return readContent(`data/content/${Localization.getAppVersion()}/${contentFileName()}${suffix}`);
}

/** The content that a course switch has downloaded. */
export async function readDownloadedContent(): Promise<Content> {
  const [path, kind] = [`${Localization.getIOSrelativeDownloadedContentPath()}/${contentFileName()}`, contentKind()];
  const file = await files.read(path).catch((error) => {
    throw new ContentError('unreachable', `${path} cannot be read`, error);
  });
  return parseContent(await file.text(), path, kind);
}

/** The content server's latest export. It comes wrapped in a call: `callback({…})`. */
export function readRemoteExport(): Promise<Content> {
  const { B2B, OVERRIDE_EXPORT_URL } = Localization.LOCALIZED;
  const course = (B2B && OVERRIDE_EXPORT_URL) || Localization.getAppVersion();
  const path = `/export/${Localization.getContentTranslation()}/${course}/${Device.getPlatform()}/`;
  // The time keeps every cache from answering.
  const query = new URLSearchParams({ callback: 'callback', _: `${clock.now()}` });
  return readContent(`${CONST.ZORV_CONTENT_BASE_URL}${path}?${query}`, {
    unwrap: (text) => text.replace(/^\s*callback\(|\)\s*;?\s*$/g, ''),
  });
}

/** The content that was published for a course after the build. It is as new as its marker says, even if it was exported earlier. */
export async function readUpdatedContent(course: string, markerMs: number): Promise<Content> {
  if (course !== Localization.getAppVersion()) throw new ContentError('otherCourse', `${course} has been left`);
  const location = CONST.getUpdatedContentLocation(
    Device.getPlatform(),
    updateFolder(course),
    course,
    Localization.getContentTranslation(),
  );
  // The address is the same for every update, so a cache may hold the one before.
  const content = await readContent(location, { cache: 'no-cache' });
  return markerMs > (Number(content.export_date) || 0) ? { ...content, export_date: `${markerMs}` } : content;
}

/** Where the bucket has a course's newer content and its marker, below the folder of the platform. */
export function updateFolder(course: string): string {
  const platform = Device.getPlatform();
  if (Localization.LOCALIZED.TEST_ONLY && platform !== 'web')
    return `${course}/${CONST.ZORV_WITCH_APPS_S3_CONTENT_FOLDER_SUFFIX_TEST_ONLY}`;
  return platform === 'ios' ? `${course}/${CONST.ZORV_SWITCH_APPS_S3_CONTENT_FOLDER_SUFFIX}` : course;
}

type Reading = { unwrap?: (text: string) => string; cache?: RequestCache };

async function readContent(address: string, { unwrap = (text) => text, cache }: Reading = {}): Promise<Content> {
  // Course and language may change while the file is under way.
  const kind = contentKind();
  const text = await fetchText(address, cache).catch((error) => {
    throw new ContentError('unreachable', `${address} cannot be fetched`, error);
  });
  return parseContent(unwrap(text), address, kind);
}

async function fetchText(address: string, cache?: RequestCache): Promise<string> {
  const response = await fetch(address, { cache, signal: AbortSignal.timeout(LIMIT_MS) });
  if (!response.ok) throw new Error(`Status ${response.status}`);
  // As one piece, since `text()` decodes a large course bit by bit and takes half as long again.
  return new TextDecoder().decode(await gunzip(new Uint8Array(await response.arrayBuffer())));
}

function parseContent(text: string, source: string, kind: ContentKind): Content {
  try {
    const content = JSON.parse(text);
    if (isWhole(content, kind)) return content;
  } catch (error) {
    throw new ContentError('damaged', `${source} cannot be read`, error);
  }
  throw new ContentError('damaged', `${source} lacks cards, categories or one side of the cards`);
}
