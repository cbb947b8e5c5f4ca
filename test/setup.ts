import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { createServer } from 'vite';
import type { TestProject } from 'vitest/node';
import { buildSite, serveSite } from './site';

/** Builds the app for this run, and starts the servers that all roads share. */
export default async function setup(project: TestProject) {
  const site = await mkdtemp(join(tmpdir(), 'roads-'));
  const removeSite = () => rm(site, { recursive: true, force: true });
  await buildSite(site).catch(async (error) => {
    await removeSite();
    throw error;
  });
  const [server, development] = await Promise.all([serveSite(site), startDevelopment(site)]);
  project.provide('site', site);
  project.provide('address', server.address);
  project.provide('dataFolder', server.dataFolder);
  project.provide('developmentAddress', development.resolvedUrls!.local[0]!);
  // In watch mode the build follows the sources.
  project.onTestsRerun(() => buildSite(site));
  return async () => {
    await Promise.all([server.stop(), development.close()]);
    await removeSite();
  };
}

/** It compiles nothing before a road asks for a page. */
async function startDevelopment(site: string) {
  process.env.DATA_FOLDER = await mkdtemp(join(site, 'data-'));
  const vite = await createServer({ server: { port: 0, host: '127.0.0.1', hmr: false }, logLevel: 'error' });
  return vite.listen();
}

declare module 'vitest' {
  export interface ProvidedContext {
    /** The folder of this run's build. */
    site: string;
    /** Of the built server that all roads share. */
    address: string;
    /** What that server reads and keeps. Roads run side by side: one that changes what others see starts its own server. */
    dataFolder: string;
    developmentAddress: string;
  }
}
