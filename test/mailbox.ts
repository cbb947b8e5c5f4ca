import { readdir, readFile } from 'node:fs/promises';
import { join } from 'node:path';
import PostalMime, { type Email } from 'postal-mime';
import { vi } from 'vitest';

/** `link` is the first address in its text. */
export type ReceivedMail = Email & { link: string };

export async function readMail(source: Buffer): Promise<ReceivedMail> {
  const mail = await PostalMime.parse(source);
  return { ...mail, link: /https?:\/\/\S+/.exec(mail.text ?? '')?.[0] ?? '' };
}

/** What the server with this data folder has written to the address so far, the oldest first. */
export async function mailsTo(dataFolder: string, address: string): Promise<ReceivedMail[]> {
  const folder = join(dataFolder, 'mail');
  const names = (await readdir(folder).catch(() => [])).filter((name) => name.endsWith('.eml')).sort();
  const mails = await Promise.all(names.map(async (name) => readMail(await readFile(join(folder, name)))));
  return mails.filter(({ to }) => to?.[0]?.address === address);
}

/** The newest mail to the address whose subject fits, as soon as there is one. */
export const mailTo = (dataFolder: string, address: string, subject = /./): Promise<ReceivedMail> =>
  vi.waitUntil(async () => (await mailsTo(dataFolder, address)).findLast((mail) => subject.test(mail.subject ?? '')), 10_000);
