import { expect, it } from 'vitest';
import { checkSettings } from './checkSettings';

const sound = {
  PORT: '0',
  DATA_FOLDER: 'distant',
  DATABASE_URL: 'postgres://app@/app?host=/run/postgresql',
  PUBLIC_URL: 'https://learn.example/app/',
  SMTP_URL: 'smtps://app:p%40ss@mail.example?pool=true',
  MAIL_FROM: 'School <hello@school.example>',
  FACEBOOK_APP_ID: '1234',
  FACEBOOK_APP_SECRET: 'sesame',
};

it.each([sound, {}, { PORT: '', DATABASE_URL: '' }])('lets sound and empty settings pass (%#)', (settings) => {
  expect(() => checkSettings(settings)).not.toThrow();
});

it.each([
  ['PORT', '80a'],
  ['PORT', '65536'],
  ['DATA_FOLDER', 'public/kept'],
  ['DATA_FOLDER', 'kept/../dist'],
  ['DATABASE_URL', 'mysql://app:sesame@db.example'],
  ['PUBLIC_URL', 'learn.example'],
  ['PUBLIC_URL', 'https://learn.example/#home'],
  ['SMTP_URL', 'smtps://app:sesame/@'],
  ['MAIL_FROM', 'School'],
  ['MAIL_FROM', ''],
  ['FACEBOOK_APP_ID', ''],
])('names %s when it is "%s", and tells no password', (name, value) => {
  expect(() => checkSettings({ ...sound, [name]: value })).toThrow(new RegExp(`^(?!.*sesame).*${name}.*$`));
});
