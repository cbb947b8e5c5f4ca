import { Hono } from 'hono';
import { bodyLimit } from 'hono/body-limit';
import { refusedCredentials } from '../accounts/checkCredentials';
import { signedIn } from '../accounts/signedIn';
import { serverStore } from '../store/serverStore';
import { syncedCourses } from './syncedRows';

const MAX_BODY_BYTES = 4096;

/** Tells which courses the account has synced. */
export const userApps = new Hono().post('/getUserAppsInfo', signedIn, bodyLimit({ maxSize: MAX_BODY_BYTES }), async (c) => {
  const { uid, address } = c.var.account;
  const { account = address } = await c.req.parseBody();
  if (`${account}`.toLowerCase() !== address) throw refusedCredentials();
  const courses = await serverStore.transaction((run) => syncedCourses(run, uid));
  return c.json({ apps: courses.map((course) => ({ name: `zorv_${course}`, lng: course.split('-')[0] })) });
});
