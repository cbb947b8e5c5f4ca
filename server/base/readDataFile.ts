import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { folders } from '../folders';

/**
 * What `read` finds in a JSON file that the host keeps in the data folder; `ifMissing` stands for a file that is not there.
 * Undefined when the file is no JSON or `read` throws: the log then names it.
 */
export async function readDataFile<Json, Found>(name: string, ifMissing: Json, read: (json: Json) => Found): Promise<Found | undefined> {
  const file = join(folders.data, name);
  try {
    return read(JSON.parse(await readFile(file, 'utf8')));
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code === 'ENOENT') return read(ifMissing);
    console.error(`${file} is broken and counts as empty: ${error}`);
    return undefined;
  }
}
