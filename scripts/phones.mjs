// Builds the web part and makes the Android and iOS projects anew in phones/: npm run phones
import { build, loadEnv } from 'vite';
import { chosenCourse, readCourses } from './course/sources.mjs';
import { keepLiteSounds } from './phones/keepLiteSounds.mjs';
import { makeProjects } from './phones/makeProjects.mjs';

const settings = loadEnv('production', '.');
if (!settings.VITE_SYNC_HOST) {
  console.error('A phone has no server at its own address. Set VITE_SYNC_HOST, in the environment or in .env.production.');
  process.exit(1);
}

const { VITE_FACEBOOK_APP_ID: appId, VITE_FACEBOOK_CLIENT_TOKEN: clientToken = '' } = settings;
if (appId && !clientToken) {
  console.error("Facebook's plugin does not start without VITE_FACEBOOK_CLIENT_TOKEN.");
  process.exit(1);
}

/** @param {string} outDir */
async function buildWebPart(outDir) {
  await build({ build: { outDir }, logLevel: 'warn' });
  await keepLiteSounds(`${outDir}/data`);
}

const notes = await makeProjects('.', chosenCourse(readCourses()), buildWebPart, appId ? { appId, clientToken } : undefined);
console.log(['The projects are in phones/android and phones/ios.', ...notes].join('\n'));
