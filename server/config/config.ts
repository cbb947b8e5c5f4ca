import { Hono } from 'hono';
import { limitBody } from '../base/limitBody';
import { readDataFile } from '../base/readDataFile';

type Values = Record<string, Record<string, object>>;

/** The form has five short fields. */
const MAX_FORM_BYTES = 4096;

/**
 * Values that can change without a new build. The host keeps them in `config.json`, by course id and key:
 * `{ "en-firm": { "CONF_EMAIL_DOMAINS_": { "emailDomains": ["firm.example"] } } }`
 */
export const config = new Hono().post('/get-config', limitBody(MAX_FORM_BYTES), async (c) => {
  const { languageOriginal, typeVersion, isLite, configKey } = Object.fromEntries(new URLSearchParams(await c.req.text()));
  const course = [languageOriginal, typeVersion, isLite === 'true' && 'lite'].filter(Boolean).join('-');
  const valuesOfCourse = await readDataFile('config.json', {}, (values: Values) => new Map(Object.entries(values[course] ?? {})));
  return c.json(valuesOfCourse?.get(`${configKey}`) ?? {});
});
