import { readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';

/**
 * A text that goes `before` a place of a file, or `instead` of it, or that is a new file.
 * @typedef {{ file: string, text: string } & ({ before: RegExp } | { instead: RegExp } | { isNew: true })} Change
 */

/**
 * Fails when the place is missing, as it may be after an update of Capacitor's templates.
 * @param {string} folder @param {Change} change
 */
export async function applyChange(folder, change) {
  const file = join(folder, change.file);
  if ('isNew' in change) return writeFile(file, change.text);
  const place = 'before' in change ? change.before : change.instead;
  const old = await readFile(file, 'utf8');
  if (!place.test(old)) throw new Error(`${change.file} has no place ${place} for:\n${change.text}`);
  const changed = old.replace(place, (found) => ('before' in change ? `${change.text}\n${found}` : change.text));
  await writeFile(file, changed);
}
