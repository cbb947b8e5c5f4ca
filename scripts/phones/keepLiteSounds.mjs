import { readdir, readFile, rm } from 'node:fs/promises';

/** @param {string} file */
const readJson = async (file) => JSON.parse(await readFile(file, 'utf8'));

/** A phone downloads all other sounds of cards, so its app need not carry them. @param {string} data a copy of the built courses */
export async function keepLiteSounds(data) {
  const kept = new Set();
  for (const course of await readdir(`${data}/content`)) {
    const { LANGUAGE_ORIGINAL: learned } = await readJson(`${data}/localized/localized-${course}.json`);
    const content = (await readdir(`${data}/content/${course}`)).find((name) => name.startsWith('zorv_content_'));
    const { cards } = await readJson(`${data}/content/${course}/${content}`);
    for (const { id, flags } of cards) if (flags === 'LITE') kept.add(`${learned}_${id}.mp3`);
  }
  for (const learned of await readdir(`${data}/assets/sounds`)) {
    const folder = `${data}/assets/sounds/${learned}/sound`;
    for (const name of await readdir(folder)) if (!kept.has(name)) await rm(`${folder}/${name}`);
  }
}
