import { Hono } from 'hono';
import { refusedCredentials } from '../accounts/checkCredentials';
import { signedIn } from '../accounts/signedIn';
import { withForm } from '../base/form';
import { serverStore } from '../store/serverStore';
import { syncedCourses } from './syncedRows';

/** Tells which courses the account has synced. */
export const userApps = new Hono().post('/getUserAppsInfo', signedIn, withForm, async (c) => {
  const { uid, address } = c.var.account;
  if ((c.var.form.get('account') ?? address).toLowerCase() !== address) throw refusedCredentials();
  const courses = await serverStore.transaction((run) => syncedCourses(run, uid));
  return c.json({ apps: courses.map((course) => ({ name: `zorv_${course}`, lng: course.split('-')[0] })) });
});
