import { createHash } from 'node:crypto';
import { readdir, readFile } from 'node:fs/promises';
import { zipSync } from 'fflate';
import type { Context } from 'hono';
import { sendShared } from '../base/sendShared';
import { folders } from '../folders';

type Card = { id: string | number; category?: string; flags?: string };
type Category = { id: string | number; type?: string; father_cat_id?: string };
type Course = { id: string; code: string; learned: string; version: string };
type Archive = { bytes: Uint8Array<ArrayBuffer>; etag: string };

const ADDRESS = /^sounds\/([\w-]+)\/([\d.]+)(-lite)?\/sounds\/([^/]+)$/;
const UPGRADE = /^(\d+(?:\.\d+)?)-(.+)-inapppurchase\.zip$/;

/** By course. Each archive is made when it is first asked for. */
const offers = new Map<string, () => Promise<Map<string, () => Promise<Archive>>>>();

/** The archives from which a phone takes the sounds of a built course, and their version file. */
export async function serveSounds(c: Context, path: string): Promise<Response | undefined> {
  const [, code, version, lite, name = ''] = ADDRESS.exec(path) ?? [];
  const course = code && (await readCourse(code));
  if (!course || course.version !== version) return;
  if (name === '.version.txt') return c.text(course.version);
  // One archive serves every lower version.
  const listed = name.replace(UPGRADE, (whole, from, rest) => (Number(from) < Number(version) ? `lower/${rest}` : whole));
  const archive = await (await offerOf(course)).get(`${version}${lite ?? ''}/${listed}`)?.();
  if (!archive) return;
  return sendShared(c, archive.bytes, { 'Content-Type': 'application/zip', ETag: archive.etag });
}

const readJson = async (path: string) => JSON.parse(await readFile(`${folders.course}/${path}`, 'utf8'));

/** The lite edition of a course has the sounds of the full one. */
async function readCourse(code: string): Promise<Course | undefined> {
  if (code.endsWith('-lite')) return;
  for (const id of [code, `${code}-lite`]) {
    const record = await readJson(`localized/localized-${id}.json`).catch(() => undefined);
    if (record) return { id, code, learned: record.LANGUAGE_ORIGINAL, version: record.SOUND_VERSION };
  }
}

function offerOf(course: Course) {
  const key = `${course.id}/${course.version}`;
  const offer = offers.get(key) ?? once(() => listArchives(course));
  offers.set(key, offer);
  return offer();
}

/** By folder and name. */
async function listArchives(course: Course) {
  const { code, version } = course;
  const { cards, categories } = await readContent(course);
  const packOf = packFinder(categories);
  const archive = (holds: (card: Card) => boolean) => once(() => zipSounds(course, cards.filter(holds)));
  const packs = categories.filter(({ type }) => type === 'PACK').map(({ id }) => `${id}`);
  return new Map([
    [`${version}/${version}-${code}.zip`, archive((card) => !packOf(card.category))],
    [`${version}/lower/${version}-${code}`, archive(() => true)],
    [`${version}-lite/${version}-lite-${code}.zip`, archive(({ flags }) => flags === 'LITE')],
    ...packs.map((id) => [`${version}/${version}-${code}-${id}.zip`, archive((card) => packOf(card.category) === id)] as const),
  ]);
}

/** The cards are the same in every interface language. */
async function readContent({ id }: Course): Promise<{ cards: Card[]; categories: Category[] }> {
  const name = (await readdir(`${folders.course}/content/${id}`)).find((file) => /^zorv_content_.*\.json$/.test(file));
  return readJson(`content/${id}/${name}`);
}

/** Answers the pack that a category is, or lies in. */
function packFinder(categories: Category[]) {
  const byId = new Map(categories.map((category) => [`${category.id}`, category]));
  return function packOf(id: string | undefined): string | undefined {
    const category = byId.get(`${id}`);
    return category && (category.type === 'PACK' ? `${id}` : packOf(category.father_cat_id));
  };
}

async function zipSounds({ learned }: Course, cards: Card[]): Promise<Archive> {
  const folder = `${folders.course}/assets/sounds/${learned}/sound`;
  const wanted = new Set(cards.map(({ id }) => `${learned}_${id}.mp3`));
  const sounds: Record<string, Uint8Array> = {};
  for (const name of await readdir(folder)) if (wanted.has(name)) sounds[name] = await readFile(`${folder}/${name}`);
  // MP3 is compressed already. With a fixed date, every process makes the same bytes.
  const bytes = zipSync(sounds, { level: 0, mtime: '2000-01-01T12:00' }) as Archive['bytes'];
  return { bytes, etag: `"${createHash('sha1').update(bytes).digest('hex')}"` };
}

/** A failure is not kept. */
function once<T>(make: () => Promise<T>): () => Promise<T> {
  let made: Promise<T> | undefined;
  return () =>
    (made ??= make().catch((error) => {
      made = undefined;
      throw error;
    }));
}
