import { Hono } from 'hono';
import { withForm } from '../base/form';
import { readDataFile } from '../base/readDataFile';

const NO_MESSAGE = { id: 0 };

/**
 * The host's newest message for a course and an interface language; an entry that names none is for all.
 * The app also sends an e-mail address and a device id. Nobody has proved them, so they are neither used nor logged.
 */
export const messages = new Hono().get('/messaging/poll', withForm, async (c) => {
  const sent = (name: string) => c.var.form.get(`userData[${name}]`);
  const asked = { course: [sent('original'), sent('type_version')].filter(Boolean).join('-'), language: sent('translation') };
  const [newest] = ((await readDataFile('messages.json', [], recordsIn)) ?? [])
    .filter(({ id }) => Number(id) > 0)
    .filter(({ course = asked.course, language = asked.language }) => course === asked.course && language === asked.language)
    .sort((one, other) => Number(other.id) - Number(one.id));
  if (!newest) return c.json(NO_MESSAGE);
  const { id, title, message, btn_label, btn_url, closeBtnLabel } = newest;
  return c.json({ id: Number(id), title, message, btn_label, btn_url, closeBtnLabel });
});

function recordsIn(list: Record<string, unknown>[]): Record<string, unknown>[] {
  if (!Array.isArray(list) || !list.every((entry) => entry instanceof Object)) throw new Error('it must be a list of records');
  return list;
}
