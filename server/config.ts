import { readFile } from 'node:fs/promises';
import { Hono } from 'hono';
import { folders } from './folders';

type Values = Record<string, Record<string, object>>;

/**
 * Values that can change without a new build. The host keeps them in `config.json`, by course id and key:
 * `{ "en-firm": { "CONF_EMAIL_DOMAINS_": { "emailDomains": ["firm.example"] } } }`
 */
export const config = new Hono().post('/get-config', async (c) => {
  const { languageOriginal, typeVersion, isLite, configKey } = await c.req.parseBody<Record<string, string>>();
  const course = [languageOriginal, typeVersion, isLite === 'true' && 'lite'].filter(Boolean).join('-');
  const values: Values = JSON.parse(await readFile(`${folders.data}/config.json`, 'utf8').catch(() => '{}'));
  return c.json(new Map(Object.entries(values[course] ?? {})).get(`${configKey}`) ?? {});
});
