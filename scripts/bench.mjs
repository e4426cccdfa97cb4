// `npm run bench`: measures the speed and compares it with baselines. `npm run bench scroll` runs only the files with
// "scroll" in their name.
import { readdirSync } from 'node:fs';
import { availableParallelism, loadavg } from 'node:os';
import path from 'node:path';
import { installChromium, installPackages, root } from './install.mjs';

installPackages();
const executablePath = installChromium();
// Nothing can be measured without a browser, so this ends before the slow builds.
if (!executablePath) process.exit(1);

// the packages may have been installed only now
const { chromium } = await import('playwright-core');
const { build, preview, runnerImport } = await import('vite');

const configFile = path.join(root, 'vite.config.ts');
const pages = {
  root: path.join(root, 'bench/pages'),
  build: {
    outDir: path.join(root, 'dist/bench'),
    // not the app's large files, so that the bare page loads only what it needs
    rolldownOptions: { output: { codeSplitting: true } },
  },
};

/**
 * Builds with the project's configuration plus the given one, then serves the result to this
 * machine only. Port 0 lets the system choose a free port, so two servers can run side by side;
 * the address is therefore known only from resolvedUrls. The caller has to close the server.
 */
async function serve(config) {
  const common = { configFile, logLevel: 'error', ...config };
  await build(common);
  const server = await preview({ ...common, preview: { host: '127.0.0.1', port: 0 } });
  return { url: server.resolvedUrls.local[0], close: () => server.close() };
}

/**
 * Runs a TypeScript file through Vite and returns its exports. The project's configuration is left
 * out, so the path aliases of tsconfig are turned on here.
 */
async function load(file) {
  const options = { configFile: false, root, resolve: { tsconfigPaths: true } };
  return (await runnerImport(path.join(root, 'bench', file), options)).module;
}

function print({ title }, readings) {
  console.log(`\n${title}`);
  const table = [
    ['', 'Vek', 'bare page', 'budget', ''],
    ...readings.map(({ name, value, yardstick = '', budget = '', isWithin }) => {
      // Only an explicit false is marked; a reading without a verdict keeps an empty cell. All
      // cells must be strings, since their length sets the column widths.
      return [name, value, yardstick, budget, isWithin === false ? 'over budget' : ''];
    }),
  ];
  // The headings count too: the third column has at least the 9 characters of "bare page".
  const widths = table[0].map((_, column) => Math.max(...table.map((row) => row[column].length)));
  for (const row of table) console.log(`  ${row.map((cell, column) => cell.padEnd(widths[column])).join('   ')}`.trimEnd());
}

const wanted = process.argv.slice(2);
/**
 * Several words are alternatives, and upper or lower case doesn't matter. Without words, all the
 * files are run.
 */
const files = readdirSync(path.join(root, 'bench'))
  .filter((file) => file.endsWith('.ts'))
  .filter((file) => !wanted.length || wanted.some((word) => file.toLowerCase().includes(word.toLowerCase())));

/**
 * The load of the last minute for each processor: a load of 6 on 8 processors gives 0.75 and is
 * reported as 75 %.
 */
const busy = loadavg()[0] / availableParallelism();
if (busy > 0.5)
  console.log(`Other work keeps this machine ${Math.round(busy * 100)} % busy: expect worse figures than it can do.`);
console.log('Building …');
const app = await serve({});
const benchPages = await serve(pages);
const browser = await chromium.launch({ executablePath });
try {
  const { Bench } = await load('tools/bench.ts');
  const bench = new Bench(browser, executablePath, app.url, benchPages.url);
  // One after the other, so that measurements don't slow each other down.
  for (const file of files) {
    const { default: figure } = await load(file);
    print(figure, await figure.measure(bench));
  }
} finally {
  await browser.close();
  await benchPages.close();
  await app.close();
}
