// Installs what `npm start`, `npm test` and `npm run bench` need in addition to Node.js and npm.
import { execFileSync, spawnSync } from 'node:child_process';
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import path from 'node:path';

export const root = path.resolve(import.meta.dirname, '..');

/** Installs the packages if they are missing or the lock file has changed. */
export function installPackages() {
  const mark = path.join(root, 'node_modules/.installed-lock');
  const lock = readFileSync(path.join(root, 'package-lock.json'), 'utf8');
  if (existsSync(mark) && readFileSync(mark, 'utf8') === lock) return;
  console.log('Installing packages …');
  const npm = spawnSync('npm', ['ci', '--include=dev'], { cwd: root, stdio: 'inherit', shell: process.platform === 'win32' });
  if (npm.status !== 0) {
    console.error('The packages could not be installed: npm ci failed.');
    process.exit(1);
  }
  writeFileSync(mark, lock);
}

function findProgram(...names) {
  for (const name of names) {
    for (const folder of (process.env.PATH ?? '').split(path.delimiter)) {
      const file = path.join(folder, name);
      if (existsSync(file)) return file;
    }
  }
  return undefined;
}

/** Works only on Debian as root. Callers check afterwards whether the packages are installed. */
function installFromDebian(title, ...packages) {
  if (process.getuid?.() !== 0 || !existsSync('/usr/bin/apt-get')) return;
  console.log(`Installing ${title} …`);
  try {
    const options = { stdio: 'ignore', env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' } };
    execFileSync('apt-get', ['update'], options);
    execFileSync('apt-get', ['install', '-y', ...packages], options);
  } catch {
    // callers then print what to do
  }
}

const findChromium = () => process.env.CHROMIUM || findProgram('chromium', 'chromium-browser', 'google-chrome');

/** The path of Chromium, which is installed first if possible. Otherwise prints instructions and returns undefined. */
export function installChromium() {
  if (!findChromium()) installFromDebian('Chromium', 'chromium');
  const chromium = findChromium();
  if (!chromium) {
    console.error('Chromium is missing. Install it (on Debian: sudo apt-get install -y chromium), or name it in CHROMIUM.');
  }
  return chromium;
}

const findGateway = () => findProgram('janus');

/** Without the service that would start with the machine, since Vek starts its own gateway. */
const GATEWAY = ['--no-install-recommends', 'janus'];
const DISABLE_SERVICE = ['systemctl', 'disable', '--now', 'janus'];

/** Instructions for enabling live video. Undefined if the gateway is installed. */
export function adviseOnGateway() {
  if (findGateway()) return undefined;
  const command = `sudo apt-get install -y ${GATEWAY.join(' ')} && sudo ${DISABLE_SERVICE.join(' ')}`;
  return `Live video needs the gateway Janus. Install it (on Debian: ${command}).`;
}

export function installGateway() {
  if (findGateway()) return;
  installFromDebian('the video gateway', ...GATEWAY);
  const [systemctl, ...disable] = DISABLE_SERVICE;
  if (findGateway()) spawnSync(systemctl, disable, { stdio: 'ignore' });
  else console.error(adviseOnGateway());
}

const findWebKit = () => findProgram('WebKitWebDriver');

/**
 * WebKit's driver, a window that can be opened from a script, a virtual screen, and the packages for playing video and
 * recording sound.
 */
const WEBKIT = [
  '--no-install-recommends',
  'webkit2gtk-driver',
  'gir1.2-webkit2-4.1',
  'python3-gi',
  'xvfb',
  'gstreamer1.0-libav',
  'gstreamer1.0-plugins-bad',
];

/** The engine of all iPhone browsers, for a few of the end-to-end tests. */
export function installWebKit() {
  if (!findWebKit()) installFromDebian('WebKit', ...WEBKIT);
  if (findWebKit()) return;
  const command = `sudo apt-get install -y ${WEBKIT.join(' ')}`;
  console.error(`WebKit is missing, so its journeys will fail. Install it (on Debian: ${command}).`);
}
