import { resolve } from 'node:path';
import { publicUrl } from '../base/publicUrl';
import { folders } from '../folders';
import { whereMailGoes } from '../mail/handOver';

const SERVICES = [
  ["the sync in the companion site's frame", 'COMPANION_SECRET'],
  ["Apple's sign-in", 'APPLE_CLIENT_ID'],
  ["Facebook's sign-in", 'FACEBOOK_APP_ID', 'FACEBOOK_APP_SECRET'],
];

/** What the host is told at the start, a line each. The address of a database or of a mail server may hold a password. */
export function describeServer(): string[] {
  const { env } = process;
  const store = env.DATABASE_URL ? 'the PostgreSQL of DATABASE_URL' : resolve(folders.data, 'store.db');
  const off = SERVICES.filter(([, ...names]) => !names.every((name) => env[name]));
  return [
    `The data folder is ${resolve(folders.data)}.`,
    `Accounts and their progress lie in ${store}.`,
    whereMailGoes(),
    `Links in mails begin with ${publicUrl()}${env.PUBLIC_URL ? '' : ' until PUBLIC_URL is set'}`,
    ...off.map(([service, ...names]) => `Off without ${names.join(' and ')}: ${service}.`),
  ];
}
