import '../../../test/phone';
import { zipSync } from 'fflate';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { files } from './files';
import { fileViewer } from './fileViewer';
import { unzip } from './unzip';

const write = (path: string, data: string | Uint8Array) => files.write(path, new Blob([data as BlobPart]));
const text = async (path: string) => (await files.read(path)).text();
const bytes = (text: string) => new TextEncoder().encode(text);
const failsWith = (work: Promise<unknown>, code: string) => expect(work).rejects.toMatchObject({ code });
const serve = (answer: () => Response) => vi.stubGlobal('fetch', async () => answer());

/** An answer of eight bytes, of which four have come. */
function serveHalf() {
  let rest!: ReadableStreamDefaultController;
  const body = new ReadableStream({
    start(controller) {
      rest = controller;
    },
  });
  rest.enqueue(bytes('half'));
  const asked = vi.fn(() => new Response(body, { headers: { 'Content-Length': '8' } }));
  serve(asked);
  return { rest, asked };
}

afterEach(() => vi.unstubAllGlobals());

describe.each(['web', 'android', 'ios'] as const)('files on %s', (platform) => {
  beforeEach(async () => {
    window.phone.become(platform);
    await files.remove('test');
  });

  it('keeps what was written last, an empty file too', async () => {
    for (const content of ['a first, longer text', '¿Qué tal? 你好', '']) {
      await write('test/a/b/note.txt', content);
      expect(await text('test/a/b/note.txt')).toBe(content);
    }
    await failsWith(files.read('test/a/b'), 'missing');
    await failsWith(files.address('test/other.txt'), 'missing');
  });

  it('keeps every byte of a large file', async () => {
    const data = Uint8Array.from({ length: 2_200_000 }, (_, index) => index % 251);
    await write('test/large', data);
    const back = new Uint8Array(await (await files.read('test/large')).arrayBuffer());
    expect([back.length, back.every((byte, index) => byte === data[index])]).toEqual([data.length, true]);
  });

  it('lists and removes a folder, and not its neighbour of a like name', async () => {
    for (const path of ['es/1.mp3', 'es/lite/2.mp3', 'es/lite/3.mp3', 'es-lite/4.mp3']) await write(`test/${path}`, 'x');
    expect((await files.list('test/es')).sort()).toEqual(['1.mp3', 'lite']);
    await files.remove('test/es');
    expect([await files.exists('test/es'), await files.list('test/es'), await files.exists('test/es-lite')]).toEqual([false, [], true]);
  });

  it('gives an address that the page can load', async () => {
    await write('test/note.txt', 'hola');
    expect(await (await fetch(await files.address('test/note.txt'))).text()).toBe('hola');
  });

  it.each(['', '/etc', 'test/../..', 'test\\..', 'file:x', '.'])('refuses the path "%s"', (path) =>
    failsWith(files.remove(path), 'badPath'),
  );

  it('downloads into a new folder, and tells how far it is', async () => {
    serve(() => new Response('12345678', { headers: { 'Content-Length': '8' } }));
    const onProgress = vi.fn();
    await files.download('https://example.org/a', 'test/new/a', { onProgress });
    expect(await text('test/new/a')).toBe('12345678');
    expect(onProgress).toHaveBeenLastCalledWith(8, 8);
  });

  it.each([
    ['the file is not on the server', 'missing', () => serve(() => new Response('Not found', { status: 404 }))],
    ['the server fails', 'refused', () => serve(() => new Response('Sorry', { status: 500 }))],
    ['there is no network', 'unreachable', () => vi.stubGlobal('fetch', () => Promise.reject(new TypeError('Failed to fetch')))],
    ['the connection breaks', 'unreachable', () => serveHalf().rest.error(new TypeError('Network error'))],
  ])('keeps the old file when %s', async (_, code, prepare) => {
    await write('test/a', 'old');
    prepare();
    await failsWith(files.download('https://example.org/a', 'test/a'), code);
    expect([await text('test/a'), await files.list('.unfinished')]).toEqual(['old', []]);
  });

  it('keeps nothing of an aborted download, even if the rest still comes', async () => {
    const { rest, asked } = serveHalf();
    const control = new AbortController();
    const download = files.download('https://example.org/a', 'test/a', { signal: control.signal });
    await vi.waitFor(() => expect(asked).toHaveBeenCalled(), 10_000);
    control.abort();
    rest.close();
    await failsWith(download, 'aborted');
    expect(await files.exists('test/a')).toBe(false);
    await expect.poll(() => files.list('.unfinished')).toEqual([]);
  });

  it('unpacks an archive beside what the folder holds', async () => {
    await write('test/sounds/old.mp3', 'old');
    await write('test/pack.zip', zipSync({ '1.mp3': bytes('uno'), lite: { '2.mp3': bytes('dos') } }));
    const onProgress = vi.fn();
    await unzip('test/pack.zip', 'test/sounds', onProgress);
    expect(await Promise.all(['old', '1', 'lite/2'].map((name) => text(`test/sounds/${name}.mp3`)))).toEqual(['old', 'uno', 'dos']);
    expect(onProgress).toHaveBeenLastCalledWith(2, 2);
  });

  it.each([
    ['is cut short', 'damaged', zipSync({ '1.mp3': bytes('uno') }).slice(0, 50)],
    ['reaches out of its folder', 'badPath', zipSync({ '1.mp3': bytes('uno'), '../course.json': bytes('{}') })],
  ])('unpacks nothing of an archive that %s', async (_, code, archive) => {
    await write('test/pack.zip', archive);
    await failsWith(unzip('test/pack.zip', 'test/sounds'), code);
    expect(await files.list('test')).toEqual(['pack.zip']);
  });

  it('hands a document to another app, on a phone only', async () => {
    await write('test/certificate.pdf', '%PDF');
    const opening = fileViewer.open('test/certificate.pdf');
    await (platform === 'web' ? failsWith(opening, 'unavailable') : expect(opening).resolves.toBeUndefined());
  });
});
