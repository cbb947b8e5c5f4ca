import { readFile } from 'node:fs/promises';
import { folders } from '../folders';

/** The records in a JSON file that the host keeps in the data folder. A file that is missing or broken has none. */
export async function readDataList(name: string): Promise<Record<string, unknown>[]> {
  const file = `${folders.data}/${name}`;
  try {
    const list = JSON.parse(await readFile(file, 'utf8'));
    if (!Array.isArray(list) || !list.every((entry) => entry instanceof Object)) throw new Error('It is no list of records.');
    return list;
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code !== 'ENOENT') console.error(`${file} counts as empty. ${error}`);
    return [];
  }
}
