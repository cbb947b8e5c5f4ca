import { readFile } from 'node:fs/promises';
import { Hono } from 'hono';
import { folders } from '../folders';

/** The names become parts of a path, so they hold neither dots nor slashes. */
const EXPORT = '/export/:translation{[a-z]+}/:course{[a-z0-9_-]+}/:platform{(?:web|android|ios)}/';

const read = (file: string) => readFile(file, 'utf8').catch(() => undefined);

/** A course's latest content: what the host has published for the platform, else the built course. It comes wrapped in a call. */
export const contentExport = new Hono().get(EXPORT, async (c) => {
  const { translation, course, platform } = c.req.param();
  const name = `zorv_content_${translation}_${course}.json`;
  const published = `${folders.data}/storage/content/${platform}/${course}${platform === 'ios' ? '/sw' : ''}`;
  const content = (await read(`${published}/${name}`)) ?? (await read(`${folders.course}/content/${course}/${name}`));
  return content === undefined ? c.notFound() : c.text(`callback(${content})`);
});
