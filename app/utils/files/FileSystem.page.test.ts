/*
 * Checks downloads against a replaced `fetch`, with the same cases for web and android: the
 * requests sent, the progress, the error code of a failure and the stopping of one folder. A case
 * gives `serve` one answer for HEAD and one for GET, runs the transfer and then looks at what was
 * stored.
 */
import '../../../test/phone';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { files } from '../../platform/files/files';
import { FileSystem } from './FileSystem';

type Answer = () => Response | Promise<Response>;

/**
 * The space shows that `download` encodes the address: it is asked for as `a%20b.zip`.
 */
const ADDRESS = 'https://example.org/a b.zip';
const archive = () => new Response('12345678', { headers: { 'Content-Type': 'application/x-zip', 'Content-Length': '8' } });
const page = () => new Response('Log in', { headers: { 'Content-Type': 'text/html' } });
const status = (status: number) => () => new Response(null, { status });
const silence = () => Promise.reject(new TypeError('Failed to fetch'));

/**
 * The list returned goes on filling with each request, so read it after the transfer.
 */
function serve(head: Answer, get: Answer): string[] {
  const asked: string[] = [];
  vi.stubGlobal('fetch', async (url: string, { method = 'GET' } = {}) => {
    asked.push(`${method} ${url}`);
    return method === 'HEAD' ? head() : get();
  });
  return asked;
}

afterEach(() => vi.unstubAllGlobals());

describe.each(['web', 'android'] as const)('on %s', (platform) => {
  beforeEach(async () => {
    window.phone.become(platform);
    await files.remove('transfers');
  });

  it('asks what an archive is before it fetches it, and tells its progress in percent', async () => {
    const asked = serve(archive, archive);
    const onProgress = vi.fn();
    const path = await FileSystem.download(ADDRESS, 'transfers/new', 'a.zip', onProgress);
    expect(asked).toEqual(['HEAD https://example.org/a%20b.zip', 'GET https://example.org/a%20b.zip']);
    expect(await (await files.read(path)).text()).toBe('12345678');
    expect(onProgress).toHaveBeenLastCalledWith(100);
  });

  // The first three fail at the HEAD request, so their good GET answer is not reached: no answer
  // or a status of 500 gives 1, a wrong content type 3. The others pass it and get their code from
  // the failing GET.
  it.each<[string, Answer, Answer, number]>([
    ['no network', silence, archive, 1],
    ['a refused first request', status(500), archive, 1],
    ['a page in place of the archive', page, archive, 3],
    ['an archive that has gone', archive, status(404), 1],
    ['a failing server', archive, status(500), 2],
    ['a lost connection', archive, silence, 3],
  ])('keeps nothing after %s', async (_, head, get, code) => {
    serve(head, get);
    await expect(FileSystem.download(ADDRESS, 'transfers', 'a.zip')).rejects.toMatchObject({ code });
    expect(await FileSystem.fileExists('transfers/a.zip')).toBe(false);
  });

  it('stops the download into one folder, and lets another go on', async () => {
    serve(archive, page);
    const stopped = FileSystem.download(ADDRESS, 'transfers', 'a.zip');
    const other = FileSystem.saveFileToDisk(ADDRESS, 'transfers/other', 'a.html');
    // Both transfers are registered before their first `await`, so the stop can follow at once.
    // `transfers/other` lies inside `transfers` but is not equal to it, and goes on.
    FileSystem.stopDownload('transfers');
    await expect(stopped).rejects.toMatchObject({ code: 4 });
    await other;
    expect(await files.list('transfers')).toEqual(['other']);
  });
});
