import { execSync } from 'node:child_process';
import { existsSync, readFileSync } from 'node:fs';

// Installs and builds what is missing before `npm start` and the others run. "browser": a browser for tests, too.
const run = (command) => execSync(command, { stdio: 'inherit', env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' } });
const readLock = (file) => (existsSync(file) ? JSON.parse(readFileSync(file, 'utf8')).packages : {});

const installed = readLock('node_modules/.package-lock.json');
const isMissing = ([path, { optional, version }]) => path && !optional && installed[path]?.version !== version;
if (Object.entries(readLock('package-lock.json')).some(isMissing)) run('npm ci --include=dev --no-audit --no-fund');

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
  // Other systems have a package of that name that needs a desktop.
  const isDebian = existsSync('/etc/os-release') && /^ID=debian$/m.test(readFileSync('/etc/os-release', 'utf8'));
  return isDebian && process.getuid() === 0 ? ['apt-get update && apt-get install -y chromium', playwright] : [playwright];
}

function tryTo(command) {
  try {
    run(command);
  } catch {
    console.error(`"${command}" did not work.`);
  }
}
