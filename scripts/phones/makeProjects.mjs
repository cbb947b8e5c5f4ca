import { execFile } from 'node:child_process';
import { existsSync } from 'node:fs';
import { cp, mkdir, readFile, rm, writeFile } from 'node:fs/promises';
import { join, resolve } from 'node:path';
import { promisify } from 'node:util';
import { addDrawables } from './addDrawables.mjs';
import { applyChange } from './applyChange.mjs';
import { changes } from './changes.mjs';

const SYSTEMS = ['android', 'ios'];
const GOOGLE_SERVICES = 'google-services.json';

/** @typedef {{ id: string, record: Record<string, any> }} Course */
/** @typedef {{ plugin: string, systems: string[], reason: string }} LeftOut */

/** @param {string} file */
const readJson = async (file) => JSON.parse(await readFile(file, 'utf8'));
/** @param {string} file @param {unknown} value */
const writeJson = (file, value) => writeFile(file, JSON.stringify(value, null, 2));

/**
 * Makes the folder `phones` anew: a Capacitor project of its own, which finds the plugins in the root's `node_modules`.
 * @param {string} root has `package.json` and `capacitor.config.json`
 * @param {Course} course the build's own: each course is an app, with an id and an icon
 * @param {(folder: string) => Promise<unknown>} buildWebPart
 * @param {import('./changes.mjs').Facebook} [facebook]
 * @returns {Promise<string[]>} a sentence for each plugin that was left out
 */
export async function makeProjects(root, course, buildWebPart, facebook) {
  const folder = resolve(root, 'phones');
  const config = await readJson(join(root, 'capacitor.config.json'));
  config.appId = course.record.PLAY_STORE_ID || config.appId;
  const { name, dependencies } = await readJson(join(root, 'package.json'));
  const hasGoogleServices = existsSync(join(root, GOOGLE_SERVICES));
  /** @type {LeftOut[]} */
  const leftOut = [];
  if (!hasGoogleServices) leftOut.push({ plugin: '@capacitor/push-notifications', systems: ['android'], reason: `no ${GOOGLE_SERVICES}` });
  if (!facebook) leftOut.push({ plugin: '@capacitor-community/facebook-login', systems: SYSTEMS, reason: 'no Facebook app id' });

  await rm(folder, { recursive: true, force: true });
  await mkdir(folder);
  await buildWebPart(join(folder, config.webDir));
  await writeJson(join(folder, 'package.json'), { name, private: true, dependencies });
  await writeJson(join(folder, 'capacitor.config.json'), withPlugins(config, Object.keys(dependencies), leftOut));
  for (const system of SYSTEMS) await capacitor(folder, 'add', system);
  if (hasGoogleServices) await cp(join(root, GOOGLE_SERVICES), join(folder, 'android/app', GOOGLE_SERVICES));
  await addDrawables(folder, course.id);
  for (const change of changes(config, facebook)) await applyChange(folder, change);
  return leftOut.map(({ plugin, systems, reason }) => `${plugin} is left out for ${systems.join(' and ')}: ${reason}.`);
}

/**
 * Capacitor passes over the packages that are no plugins.
 * @param {Record<string, object>} config @param {string[]} packages @param {LeftOut[]} leftOut
 */
function withPlugins(config, packages, leftOut) {
  const sections = SYSTEMS.map((system) => {
    const unwanted = leftOut.filter(({ systems }) => systems.includes(system)).map(({ plugin }) => plugin);
    return [system, { ...config[system], includePlugins: packages.filter((name) => !unwanted.includes(name)) }];
  });
  return { ...config, ...Object.fromEntries(sections) };
}

/**
 * The tool's `bin` file refuses Node 20, on which the rest of it runs: that is why its version is pinned.
 * @param {string} folder @param {string[]} command
 */
async function capacitor(folder, ...command) {
  const tool = `require('@capacitor/cli/dist/index').run()`;
  // It takes its first argument for the name of that file.
  await promisify(execFile)(process.execPath, ['--eval', tool, 'cap', ...command], { cwd: folder }).catch(({ stdout, stderr }) => {
    throw new Error(`Capacitor's "${command.join(' ')}" failed:\n${stdout}${stderr}`);
  });
}
