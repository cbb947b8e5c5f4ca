import { execSync } from 'node:child_process';
import { existsSync, readFileSync } from 'node:fs';

// Installs and builds what is missing before `npm start` and the others run. "browser": a browser for tests, too.

/** @param {string} command */
const run = (command) => execSync(command, { stdio: 'inherit', env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' } });
/** @param {string} file @returns {Record<string, { optional?: boolean, version?: string }>} */
const readLock = (file) => (existsSync(file) ? JSON.parse(readFileSync(file, 'utf8')).packages : {});

const installed = readLock('node_modules/.package-lock.json');
const needed = Object.entries(readLock('package-lock.json')).filter(([path, { optional }]) => path && !optional);
if (needed.some(([path, { version }]) => installed[path]?.version !== version)) run('npm ci --include=dev --no-audit --no-fund');

run('node scripts/course.mjs');

if (process.argv[2] === 'browser') {
  const { findBrowser } = await import('./browser.mjs');
  for (const install of browserInstallers()) {
    if (!findBrowser()) tryTo(install);
  }
  if (!findBrowser()) {
    console.error('The tests need a Chromium browser. Install one, or set CHROMIUM_PATH to the one that you have.');
    process.exitCode = 1;
  }
}

function browserInstallers() {
  const playwright = 'npx playwright install chromium';
  // Without dbus-x11, apt would get the browser's message bus by installing systemd.
  const apt = 'apt-get update && apt-get install -y --no-install-recommends chromium fonts-liberation dbus-x11';
  // Other systems have a package of that name that needs a desktop.
  const isDebian = existsSync('/etc/os-release') && /^ID=debian$/m.test(readFileSync('/etc/os-release', 'utf8'));
  return isDebian && process.getuid?.() === 0 ? [apt, playwright] : [playwright];
}

/** @param {string} command */
function tryTo(command) {
  try {
    run(command);
  } catch {
    console.error(`"${command}" did not work.`);
  }
}
