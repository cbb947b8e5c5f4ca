import { mkdir, writeFile } from 'node:fs/promises';
import { expect, it, vi } from 'vitest';
import { app } from '../app';
import { useTestFolders } from '../base/testFolders';
import { folders } from '../folders';

useTestFolders();

const feed = async (path: string) => (await app.request(`/api/news/${path}`)).text();

async function hostWrites(text: string): Promise<void> {
  await mkdir(folders.data, { recursive: true });
  await writeFile(`${folders.data}/news.json`, text);
}

it.each([
  ['feed/', 'ton attestation'],
  ['en/feed/?format=xml', 'your certificate'],
  ['constructor/feed/', 'your certificate'],
])("%s has the course's news until the host writes some", async (path, words) => {
  expect(await feed(path)).toContain(`${words}</title><link>http://localhost/#page/1647340</link><pubDate>Sat, 26 Dec 2026`);
});

it("the host's news take their place, and no text of theirs becomes markup", async () => {
  await hostWrites('{"en":[{"title":"Tea & <b>cake</b>","link":"https://blog.example/?a=1&b=2","date":"soon"}]}');
  expect((await feed('en/feed/')).match(/<item>.*<\/item>/g)).toEqual([
    '<item><title>Tea &amp; &lt;b&gt;cake&lt;/b&gt;</title><link>https://blog.example/?a=1&amp;b=2</link></item>',
  ]);
});

it.each(['{"en":[', 'null', '[]', '{"en":"text"}', '{"en":[{"title":"No link"}]}'])('%s is named and counts as empty', async (text) => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  await hostWrites(text);
  expect(await feed('en/feed/')).toContain('</description></channel>');
  expect(log).toHaveBeenCalledExactlyOnceWith(expect.stringContaining('news.json'));
  log.mockRestore();
});
