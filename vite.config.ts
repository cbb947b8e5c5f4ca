import { cp } from 'node:fs/promises';
import { availableParallelism } from 'node:os';
import { playwright } from '@vitest/browser-playwright';
import type { Plugin } from 'vite';
import { defineConfig } from 'vitest/config';
import { findBrowser } from './scripts/browser.mjs';
import { contentPolicy } from './scripts/contentPolicy.mjs';
import { devServers } from './scripts/devServers.mjs';
import { phonePage } from './scripts/phonePage.mjs';

/** The web build carries the course along. */
const course: Plugin = {
  name: 'course',
  apply: (_, { command, isSsrBuild }) => command === 'build' && !isSsrBuild,
  writeBundle: ({ dir }) => cp('data', `${dir}/data`, { recursive: true }),
};

const browser = {
  enabled: true,
  headless: true,
  screenshotFailures: false,
  provider: playwright({ launchOptions: { executablePath: findBrowser() } }),
  instances: [{ browser: 'chromium' as const }],
};

/** The projects run in turn. A worker with a browser keeps several cores busy. */
const turn = (groupOrder: number, coresPerWorker: number) => ({
  sequence: { groupOrder },
  maxWorkers: Math.max(1, Math.floor(availableParallelism() / coresPerWorker)),
});

export default defineConfig({
  plugins: [devServers(), phonePage(), contentPolicy(), course],
  // Copying the course takes longer than all the rest, which is no reason for a warning.
  build: { rolldownOptions: { checks: { pluginTimings: false } } },
  test: {
    // What the app logs matters only where a test fails.
    silent: 'passed-only',
    // Sounds and animations take their time, on a busy machine a long one.
    expect: { poll: { timeout: 10_000 } },
    testTimeout: 60_000,
    hookTimeout: 60_000,
    projects: [
      // Rules, data and services run in Node; what needs a page runs in a real browser; whole roads drive the running app.
      {
        extends: true,
        test: { name: 'unit', include: ['{app,scripts,server,templates}/**/*.test.ts'], exclude: ['**/*.page.test.ts'], ...turn(1, 1) },
      },
      { extends: true, test: { name: 'page', include: ['{app,templates}/**/*.page.test.ts'], browser, ...turn(2, 2) } },
      {
        extends: true,
        test: { name: 'road', include: ['test/**/*.test.ts'], globalSetup: 'test/setup.ts', ...turn(3, 2.5) },
      },
    ],
  },
});
