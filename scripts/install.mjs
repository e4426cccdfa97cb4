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

function findProgram(...names) {
  for (const name of names) {
    for (const folder of (process.env.PATH ?? '').split(path.delimiter)) {
      const file = path.join(folder, name);
      if (existsSync(file)) return file;
    }
  }
  return undefined;
}

/** Where it may, on Debian as root: whoever needs the packages looks for them afterwards. */
function installFromDebian(title, ...packages) {
  if (process.getuid?.() !== 0 || !existsSync('/usr/bin/apt-get')) return;
  console.log(`Installing ${title} …`);
  try {
    const options = { stdio: 'ignore', env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' } };
    execFileSync('apt-get', ['update'], options);
    execFileSync('apt-get', ['install', '-y', ...packages], options);
  } catch {
    // the advice that follows says what is left to do
  }
}

const findChromium = () => process.env.CHROMIUM || findProgram('chromium', 'chromium-browser', 'google-chrome');

/** The path of Chromium, installed first where that is possible; nothing, with advice printed, where it isn't. */
export function installChromium() {
  if (!findChromium()) installFromDebian('Chromium', 'chromium');
  const chromium = findChromium();
  if (!chromium) {
    console.error('Chromium is missing. Install it (on Debian: sudo apt-get install -y chromium), or name it in CHROMIUM.');
  }
  return chromium;
}

const findGateway = () => findProgram('janus');

/** Without the service that the package would start with the machine: Vek starts a gateway of its own. */
const GATEWAY = ['--no-install-recommends', 'janus'];
const DISABLE_SERVICE = ['systemctl', 'disable', '--now', 'janus'];

/** What live video still needs; nothing when the gateway is there. */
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

/** Its driver, a window for a script to open, a screen for that, and what plays video and records sound. */
const WEBKIT = [
  '--no-install-recommends',
  'webkit2gtk-driver',
  'gir1.2-webkit2-4.1',
  'python3-gi',
  'xvfb',
  'gstreamer1.0-libav',
  'gstreamer1.0-plugins-bad',
];

/** The engine of every iPhone, in which a few journeys run. */
export function installWebKit() {
  if (!findWebKit()) installFromDebian('WebKit', ...WEBKIT);
  if (findWebKit()) return;
  const command = `sudo apt-get install -y ${WEBKIT.join(' ')}`;
  console.error(`WebKit is missing, so its journeys will fail. Install it (on Debian: ${command}).`);
}
