import { randomBytes } from 'node:crypto';
import { afterAll, beforeAll, vi } from 'vitest';
import { useTestFolders } from '../base/testFolders';
import { postgresEngine } from './postgresEngine';
import { serverStore } from './serverStore';

/** For tests: the server gets an empty store, a file or, with TEST_DATABASE_URL, a schema of its own in that PostgreSQL. */
export function useTestStore(): void {
  useTestFolders();
  const url = process.env.TEST_DATABASE_URL;
  const postgres = url ? postgresEngine(url) : undefined;
  const schema = `test_${randomBytes(6).toString('hex')}`;
  beforeAll(async () => {
    await postgres?.transaction((run) => run(`CREATE SCHEMA ${schema}`));
    vi.stubEnv('DATABASE_URL', url ? `${url}${url.includes('?') ? '&' : '?'}options=-csearch_path%3D${schema}` : '');
  });
  afterAll(async () => {
    await serverStore.close();
    await postgres?.transaction((run) => run(`DROP SCHEMA ${schema} CASCADE`));
    await postgres?.close();
  });
}
