import type { Stats } from 'node:fs';
import { stat } from 'node:fs/promises';
import { resolve, sep } from 'node:path';

export type FoundFile = { file: string; version: Stats; etag: string };

/** Nothing when the folder has no such file. */
export async function findFile(folder: string, path: string): Promise<FoundFile | undefined> {
  const file = resolve(folder, `./${path}`);
  if (!file.startsWith(resolve(folder) + sep)) return;
  const version = await stat(file).catch(() => undefined);
  if (!version?.isFile()) return;
  return { file, version, etag: `"${version.size.toString(36)}-${Math.floor(version.mtimeMs).toString(36)}"` };
}
