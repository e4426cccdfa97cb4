// What `npm start`, `npm test` and `npm run bench` need beyond Node.js and npm, installed when it is missing.
import { execFileSync, spawnSync } from 'node:child_process';
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import path from 'node:path';

export const root = path.resolve(import.meta.dirname, '..');

/** Installs the packages when there are none or when the lock file has changed since. */
export function installPackages() {
  const mark = path.join(root, 'node_modules/.installed-lock');
  const lock = readFileSync(path.join(root, 'package-lock.json'), 'utf8');
  if (existsSync(mark) && readFileSync(mark, 'utf8') === lock) return;
  console.log('Installing packages …');
  const npm = spawnSync('npm', ['ci'], { cwd: root, stdio: 'inherit', shell: process.platform === 'win32' });
  if (npm.status !== 0) {
    console.error('The packages could not be installed: npm ci failed.');
    process.exit(1);
  }
  writeFileSync(mark, lock);
}

const INSTALL_CHROMIUM = 'apt-get install -y chromium';

function findChromium() {
  if (process.env.CHROMIUM) return process.env.CHROMIUM;
  for (const name of ['chromium', 'chromium-browser', 'google-chrome']) {
    for (const folder of (process.env.PATH ?? '').split(path.delimiter)) {
      const file = path.join(folder, name);
      if (existsSync(file)) return file;
    }
  }
  return undefined;
}

/** The path of Chromium, installed first where that is possible; nothing, with advice printed, where it isn't. */
export function installChromium() {
  const found = findChromium();
  if (found) return found;
  if (process.getuid?.() === 0 && existsSync('/usr/bin/apt-get')) {
    console.log('Installing Chromium …');
    try {
      const options = { stdio: 'ignore', env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' } };
      execFileSync('apt-get', ['update'], options);
      execFileSync('apt-get', ['install', '-y', 'chromium'], options);
    } catch {
      // the advice below says what is left to do
    }
  }
  const installed = findChromium();
  if (!installed) {
    console.error(`Chromium is missing. Install it (on Debian: sudo ${INSTALL_CHROMIUM}), or name it in CHROMIUM.`);
  }
  return installed;
}
