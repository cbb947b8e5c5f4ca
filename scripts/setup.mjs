import { execSync } from 'node:child_process';
import { existsSync, statSync } from 'node:fs';

const run = (command) => execSync(command, { stdio: 'inherit' });
const time = (file) => (existsSync(file) ? statSync(file).mtimeMs : 0);

if (time('node_modules/.package-lock.json') < time('package-lock.json')) run('npm ci --no-audit --no-fund');
if (process.argv[2] === 'browser') {
  const { findBrowser, onPath } = await import('./browser.mjs');
  const debian = process.getuid?.() === 0 && onPath('apt-get');
  if (!findBrowser()) run(debian ? 'apt-get update && apt-get install -y chromium' : 'npx playwright install chromium');
}
