import { randomUUID } from 'node:crypto';
import { mkdir, rename, writeFile } from 'node:fs/promises';
import { join, resolve } from 'node:path';
import type { SendMailOptions } from 'nodemailer';
import { folders } from '../folders';
import type { Mail } from './Mail';
import { mailHtml, mailText } from './mailBody';

/** The app gives up after 30 s, and should hear of a failure before. */
const SMTP_TIMEOUTS_MS = { dnsTimeout: 5000, connectionTimeout: 8000, greetingTimeout: 8000, socketTimeout: 15_000 };
const SENDER_OF_FILES = 'KavaTrilo <noreply@localhost>';

const mailFolder = () => resolve(folders.data, 'mail');
const hasSmtp = () => !!process.env.SMTP_URL && !!process.env.MAIL_FROM;

export const whereMailGoes = (): string =>
  hasSmtp() ? 'Mail goes out by SMTP.' : `No mail is sent without SMTP_URL and MAIL_FROM: each is a file in ${mailFolder()}.`;

/** Resolves when the mail server has taken the mail or, without one, when it lies in the mail folder. */
export function handOver(address: string, mail: Mail): Promise<void> {
  const message = {
    from: process.env.MAIL_FROM || SENDER_OF_FILES,
    // As a text, an address with a comma in quotes could be read as two.
    to: { name: '', address },
    subject: mail.subject,
    html: mailHtml(mail),
    attachments: mail.attachment && [mail.attachment],
  };
  return (hasSmtp() ? bySmtp : asFile)(message, mailText(mail));
}

async function bySmtp(message: SendMailOptions, text: string): Promise<void> {
  const { createTransport } = await import('nodemailer');
  const url = new URL(process.env.SMTP_URL!);
  // Beside an address, options are read only from its query.
  for (const [name, ms] of Object.entries(SMTP_TIMEOUTS_MS)) if (!url.searchParams.has(name)) url.searchParams.set(name, `${ms}`);
  await createTransport(url.href).sendMail({ ...message, text });
}

async function asFile(message: SendMailOptions, text: string): Promise<void> {
  const { createTransport } = await import('nodemailer');
  // Not encoded, so that the link can be copied from the file.
  const raw = `Content-Type: text/plain; charset=utf-8\nContent-Transfer-Encoding: 8bit\n\n${text}`;
  const composed = await createTransport({ streamTransport: true, newline: 'unix' }).sendMail({ ...message, text: { raw } });
  const file = join(mailFolder(), `${new Date().toISOString().replaceAll(':', '-')}-${randomUUID().slice(0, 8)}`);
  await mkdir(mailFolder(), { recursive: true });
  // Its link opens an account. And whoever watches the folder never sees half a mail.
  await writeFile(`${file}.part`, composed.message, { mode: 0o600 });
  await rename(`${file}.part`, `${file}.eml`);
}
