import { Hono } from 'hono';
import { badField, type Form, readAddress, withForm } from '../base/form';
import { isStorableRecord } from '../base/isStorableRecord';
import { declareTables } from '../store/declareTables';
import type { Value } from '../store/Store';
import { serverStore } from '../store/serverStore';

declareTables('newsletter', [
  // `fields` is JSON: the first name, the course, the platform.
  'CREATE TABLE newsletter_members (list TEXT NOT NULL, address TEXT NOT NULL, fields TEXT NOT NULL, PRIMARY KEY (list, address))',
]);

const SUBSCRIBE = 'INSERT INTO newsletter_members (fields, list, address) VALUES (?, ?, ?) ON CONFLICT DO NOTHING RETURNING address';
const UPDATE = 'UPDATE newsletter_members SET fields = ? WHERE list = ? AND address = ? RETURNING address';

/** Keeps who wants the newsletter. Sending one is up to the host. */
export const newsletter = new Hono()
  .post('/subscribeNewsletter', withForm, async (c) => {
    const { email_address, merge_fields = {} } = readRecord(c.var.form, 'subscriptionParams');
    const address = readAddress(email_address);
    if (!address) throw badField('email_address');
    if (!isStorableRecord(merge_fields)) throw badField('merge_fields');
    const isNew = await changesRow(SUBSCRIBE, [JSON.stringify(merge_fields), readList(c.var.form), address]);
    return isNew ? c.text('OK') : c.json({ detail: `${address} is already a list member.` }, 400);
  })
  .post('/updateNewsletterMemberInfo', withForm, async (c) => {
    const { form } = c.var;
    const fields = JSON.stringify(readRecord(form, 'merge_fields'));
    const isMember = await changesRow(UPDATE, [fields, readList(form), form.address('email_address')]);
    return isMember ? c.text('OK') : c.json({ detail: 'There is no such list member.' }, 404);
  });

const changesRow = async (sql: string, values: Value[]) => (await serverStore.transaction((run) => run(sql, values))).length > 0;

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
