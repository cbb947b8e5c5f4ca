import { playwright } from '@vitest/browser-playwright';
import { defineConfig } from 'vitest/config';
import { findBrowser } from './scripts/browser.mjs';

const browser = {
  enabled: true,
  headless: true,
  screenshotFailures: false,
  provider: playwright({ launchOptions: { executablePath: findBrowser() } }),
  instances: [{ browser: 'chromium' as const }],
};

export default defineConfig({
  test: {
    projects: [
      // Rules, data and services run in Node; what needs a page runs in a real browser; whole roads drive the running app.
      { extends: true, test: { name: 'unit', include: ['{app,scripts,server,templates}/**/*.test.ts'], exclude: ['**/*.page.test.ts'] } },
      { extends: true, test: { name: 'page', include: ['{app,templates}/**/*.page.test.ts'], browser } },
      { extends: true, test: { name: 'road', include: ['test/**/*.test.ts'], testTimeout: 30_000, hookTimeout: 60_000 } },
    ],
  },
});
