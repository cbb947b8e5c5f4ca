import { mkdir, mkdtemp, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { afterAll, beforeAll } from 'vitest';
import { folders } from '../folders';

/** For tests: the server gets folders of its own with these texts. A name begins with "data/" or "course/". */
export function useTestFolders(files: Record<string, string> = {}): void {
  let folder: string;
  beforeAll(async () => {
    folder = await mkdtemp(join(tmpdir(), 'server-'));
    for (const [name, text] of Object.entries(files)) {
      await mkdir(dirname(join(folder, name)), { recursive: true });
      await writeFile(join(folder, name), text);
    }
    Object.assign(folders, { data: join(folder, 'data'), course: join(folder, 'course') });
  });
  afterAll(() => rm(folder, { recursive: true }));
}
