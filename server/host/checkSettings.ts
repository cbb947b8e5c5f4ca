import { resolve, sep } from 'node:path';
import { folders } from '../folders';

type Settings = Record<string, string | undefined>;

const isAddress = (text: string, scheme: RegExp) => scheme.test(text) && URL.canParse(text) && !!new URL(text).hostname;
const isWebAddress = (text: string) => isAddress(text, /^https?:\/\/[^\s?#]+$/);
const WEB_ADDRESS = 'an address that begins with "https://" or "http://" and has no "?" or "#"';

const SERVED = [...new Set(['public', folders.web, folders.course])];
const isServed = (folder: string) => SERVED.some((served) => (resolve(folder) + sep).startsWith(resolve(served) + sep));

/** A setting, what a sound value passes, and the same in words. */
const RULES: [name: string, isSound: (value: string) => boolean, wanted: string][] = [
  ['PORT', (port) => /^\d+$/.test(port) && Number(port) <= 65_535, 'a number from 0 to 65535'],
  ['DATA_FOLDER', (folder) => !isServed(folder), `outside the folders that anyone can read (${SERVED.join(', ')})`],
  ['DATABASE_URL', (url) => /^postgres(ql)?:\/\//.test(url), 'an address that begins with "postgres://"'],
  ['PUBLIC_URL', isWebAddress, WEB_ADDRESS],
  ['SMTP_URL', (url) => isAddress(url, /^smtps?:\/\//), 'an address that begins with "smtps://" or "smtp://"'],
  ['MAIL_FROM', (sender) => /[^\s@<]@[^\s@>]/.test(sender), 'an e-mail address, with or without a name'],
  ['APPLE_KEYS_URL', isWebAddress, WEB_ADDRESS],
  ['FACEBOOK_GRAPH_URL', isWebAddress, WEB_ADDRESS],
];

/** The first is of no use without the second. */
const NEEDS = [
  ['SMTP_URL', 'MAIL_FROM'],
  ['FACEBOOK_APP_ID', 'FACEBOOK_APP_SECRET'],
  ['FACEBOOK_APP_SECRET', 'FACEBOOK_APP_ID'],
] as const;

/** Throws with one line for each setting that makes no sense. No line repeats a value, which may hold a password. */
export function checkSettings(settings: Settings = process.env): void {
  const unsound = RULES.filter(([name, isSound]) => settings[name] && !isSound(settings[name]));
  const alone = NEEDS.filter(([name, other]) => settings[name] && !settings[other]);
  const faults = [
    ...unsound.map(([name, , wanted]) => `${name} has to be ${wanted}.`),
    ...alone.map(([name, other]) => `${name} needs ${other} too.`),
  ];
  if (faults.length) throw new Error(faults.join('\n'));
}
