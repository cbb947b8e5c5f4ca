import { readFile } from 'node:fs/promises';
import { type Context, Hono } from 'hono';
import { serveFile } from '../base/serveFile';
import { folders } from '../folders';

type CourseRecord = { BUILD_NUMBER: string; SOUND_VERSION: string };

/**
 * The bucket of published content, sounds and hosted builds. Files of the data folder come first; where it has none,
 * the built course stands for what is published, so that an app finds its own version there and nothing newer.
 */
export const storage = new Hono().get('/:path{.+}', async (c) => {
  const path = c.req.param('path');
  return (await serveFile(c, `${folders.data}/storage`, path)) ?? (await serveCourse(c, path)) ?? c.notFound();
});

/** What a platform's folder holds beside the content files; "sw" and "swto" are read after a course switch and by test builds. */
const PUBLISHED = /(?:^|\/)(?:web|android|ios)\/([\w-]+)(?:\/sw|\/swto)?\/([\w.-]+)$/;
const MARKERS = new Map<string, (course: CourseRecord) => string>([
  ['timestamp.txt', ({ BUILD_NUMBER }) => `${Number(BUILD_NUMBER) * 1000}`],
  ['sound_version.txt', ({ SOUND_VERSION }) => SOUND_VERSION],
]);

async function serveCourse(c: Context, path: string): Promise<Response | undefined> {
  const [, asset] = /\/data\/(assets\/.+)$/.exec(path) ?? [];
  if (asset) return serveFile(c, folders.course, asset);
  const [, course, name = ''] = PUBLISHED.exec(path) ?? [];
  const marker = MARKERS.get(name);
  if (!marker) return serveFile(c, folders.course, `content/${course}/${name}`);
  const record = await readFile(`${folders.course}/localized/localized-${course}.json`, 'utf8').catch(() => undefined);
  return record ? c.text(marker(JSON.parse(record))) : undefined;
}
