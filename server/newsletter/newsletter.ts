import { Hono } from 'hono';
import { HTTPException } from 'hono/http-exception';
import { clock } from '../../app/platform/clock';
import { badField, type Form, readAddress, withForm } from '../base/form';
import { isStorableRecord } from '../base/isStorableRecord';
import { declareTables } from '../store/declareTables';
import { serverStore } from '../store/serverStore';

declareTables('newsletter', [
  // `fields` is JSON: the first name, the course, the platform.
  'CREATE TABLE newsletter_members (list TEXT NOT NULL, address TEXT NOT NULL, fields TEXT NOT NULL, PRIMARY KEY (list, address))',
  'ALTER TABLE newsletter_members ADD COLUMN day TEXT',
  'CREATE INDEX newsletter_members_by_day ON newsletter_members (day)',
]);

/** Anyone may write, so these two are all that keeps the disk from filling. */
export const MAX_MEMBERS_A_DAY = 2000;
const LONGEST_FIELDS = 2000;

const SUBSCRIBE =
  'INSERT INTO newsletter_members (fields, list, address, day) VALUES (?, ?, ?, ?) ON CONFLICT DO NOTHING RETURNING address';
const COUNT = 'SELECT count(*) AS total FROM newsletter_members WHERE day = ?';
const UPDATE = 'UPDATE newsletter_members SET fields = ? WHERE list = ? AND address = ? RETURNING address';

/** Keeps who wants the newsletter. Sending one is up to the host. */
export const newsletter = new Hono()
  .post('/subscribeNewsletter', withForm, async (c) => {
    const { email_address, merge_fields = {} } = readRecord(c.var.form, 'subscriptionParams');
    const address = readAddress(email_address);
    if (!address) throw badField('email_address');
    const isNew = await addMember(readList(c.var.form), address, writeFields(merge_fields));
    return isNew ? c.text('OK') : c.json({ detail: `${address} is already a list member.` }, 400);
  })
  .post('/updateNewsletterMemberInfo', withForm, async (c) => {
    const { form } = c.var;
    const values = [writeFields(readRecord(form, 'merge_fields')), readList(form), form.address('email_address')];
    const updated = await serverStore.transaction((run) => run(UPDATE, values));
    return updated.length ? c.text('OK') : c.json({ detail: 'There is no such list member.' }, 404);
  });

/** Answers false for a member of the list. Rejects with 429 when the day has no room left, which takes the row back. */
function addMember(list: string, address: string, fields: string): Promise<boolean> {
  const day = new Date(clock.now()).toISOString().split('T')[0]!;
  return serverStore.transaction(async (run) => {
    if (!(await run(SUBSCRIBE, [fields, list, address, day])).length) return false;
    const [counted] = await run<{ total: number }>(COUNT, [day]);
    if (counted!.total > MAX_MEMBERS_A_DAY) throw new HTTPException(429, { message: 'Too many new members today.' });
    return true;
  });
}

function writeFields(fields: unknown): string {
  const text = isStorableRecord(fields) && JSON.stringify(fields);
  if (!text || text.length > LONGEST_FIELDS) throw badField('merge_fields');
  return text;
}

function readList(form: Form): string {
  if (!/^[\w-]{1,64}$/.test(form.text('listId'))) throw badField('listId');
  return form.text('listId');
}

function readRecord(form: Form, name: string): Record<string, unknown> {
  try {
    const value = JSON.parse(form.text(name));
    if (isStorableRecord(value)) return value;
  } catch {}
  throw badField(name);
}
