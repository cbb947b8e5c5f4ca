import { readFile } from 'node:fs/promises';
import { type Context, Hono } from 'hono';
import { serveFile } from '../base/serveFile';
import { folders } from '../folders';
import { serveSounds } from './soundArchives';

type CourseRecord = { BUILD_NUMBER: string; SOUND_VERSION: string };

/**
 * The bucket of published content, sounds and hosted builds. Files of the data folder come first; where it has none,
 * the built course stands for what is published, so that an app finds its own version there and nothing newer.
 */
export const storage = new Hono().get('/:path{.+}', async (c) => {
  const path = c.req.param('path');
  return (
    (await serveFile(c, `${folders.data}/storage`, path)) ??
    (await serveSounds(c, path)) ??
    (await serveForNotifications(c, path)) ??
    (await serveCourse(c, path)) ??
    c.notFound()
  );
});

/** What a platform's folder holds beside the content files; "sw" and "swto" are read after a course switch and by test builds. */
const PUBLISHED = /(?:^|\/)(?:web|android|ios)\/([\w-]+)(?:\/sw|\/swto)?\/([\w.-]+)$/;
const MARKERS = new Map<string, (course: CourseRecord) => string>([
  ['timestamp.txt', ({ BUILD_NUMBER }) => `${Number(BUILD_NUMBER) * 1000}`],
  ['sound_version.txt', ({ SOUND_VERSION }) => SOUND_VERSION],
]);

/** What a browser fetches from a course's folder of the hosted builds in order to show notifications. */
const FOR_NOTIFICATIONS = /^builds\/([\w-]+)\/(permissions\.html|images\/notifications-phone\.png|NotificationsServiceWorker\.js)$/;

const readRecord = (course?: string) => readFile(`${folders.course}/localized/localized-${course}.json`, 'utf8').catch(() => undefined);

async function serveForNotifications(c: Context, path: string): Promise<Response | undefined> {
  const [, course, file] = FOR_NOTIFICATIONS.exec(path) ?? [];
  return file && (await readRecord(course)) ? serveFile(c, folders.public, file) : undefined;
}

async function serveCourse(c: Context, path: string): Promise<Response | undefined> {
  const [, asset] = /\/data\/(assets\/.+)$/.exec(path) ?? [];
  if (asset) return serveFile(c, folders.course, asset);
  const [, course, name = ''] = PUBLISHED.exec(path) ?? [];
  const marker = MARKERS.get(name);
  if (!marker) return serveFile(c, folders.course, `content/${course}/${name}`);
  const record = await readRecord(course);
  return record ? c.text(marker(JSON.parse(record))) : undefined;
}
