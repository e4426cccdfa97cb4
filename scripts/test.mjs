// `npm test`: runs all checks that a change must pass, and prints the number of passed and failed ones.
import { spawnSync } from 'node:child_process';
import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { installChromium, installGateway, installPackages, installWebKit, root } from './install.mjs';

installPackages();
const chromium = installChromium();
installGateway();
installWebKit();
/**
 * A new directory for this run, so that results of an earlier run can't be counted.
 */
const results = mkdtempSync(path.join(tmpdir(), 'vek-test-'));
let passed = 0;
let failed = 0;

/**
 * Returns whether the tool ended with status 0. If it can't be started or a signal ends it, its
 * status is null, which counts as failed too.
 */
function run(command, ...args) {
  const file = path.join(root, 'node_modules/.bin', command);
  return spawnSync(file, args, { cwd: root, stdio: 'inherit', env: { ...process.env, CHROMIUM: chromium ?? '' } }).status === 0;
}

function check(title, command, ...args) {
  console.log(`\n— ${title}`);
  if (run(command, ...args)) passed += 1;
  else failed += 1;
}

/**
 * Counts single tests, while check counts a whole tool as one. The first project names the result
 * file, so it must differ between calls.
 */
function runTests(title, ...projects) {
  console.log(`\n— ${title}`);
  const file = path.join(results, `${projects[0]}.json`);
  const ok = run(
    'vitest',
    'run',
    ...projects.map((name) => `--project=${name}`),
    '--reporter=default',
    '--reporter=json',
    `--outputFile=${file}`,
  );
  let counts = { numPassedTests: 0, numFailedTests: 0 };
  try {
    counts = JSON.parse(readFileSync(file, 'utf8'));
  } catch {
    // the test run ended before it wrote its results, which counts as a failure below
  }
  passed += counts.numPassedTests;
  // Three failed tests add 3. If none failed but the run itself did, for instance before it wrote
  // its results, this adds 1, so that the exit code still shows it.
  failed += counts.numFailedTests || (ok ? 0 : 1);
}

check('Types', 'tsc');
check('Lint and import rules', 'oxlint');
check('Format', 'oxfmt', '--check');
runTests('Unit tests', 'unit', 'scripts');
check('Production build', 'vite', 'build');
if (chromium) {
  runTests('Journeys in Chromium and WebKit', 'journeys');
} else {
  // Missing Chromium counts as one failure, so the whole run then ends with code 1.
  console.error('\n— Journeys: not run, since there is no Chromium.');
  failed += 1;
}

rmSync(results, { recursive: true, force: true });
console.log(`\n${passed} passed, ${failed} failed`);
process.exit(failed ? 1 : 0);
