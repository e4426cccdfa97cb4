import { execFileSync } from 'node:child_process';
import { readdirSync, statSync } from 'node:fs';
import path from 'node:path';
import { build, preview } from 'vite';
import type { TestProject } from 'vitest/node';
import appConfig from '../vite.config.ts';

declare module 'vitest' {
  interface ProvidedContext {
    /** URL of the production build with the settings for tests. */
    appUrl: string;
    /** URL of a page that shows a module of the source tree. Add the path of the module. */
    fixtureUrl: string;
  }
}

const root = path.resolve(import.meta.dirname, '..');
const configFile = path.join(root, 'vite.config.ts');

const FIXTURE_PAGE = 'e2e/fixture.html';

/** Everything that affects the builds. */
const SOURCES = [
  'app',
  'common-components',
  FIXTURE_PAGE,
  'native',
  'platform',
  'zelto-app-base',
  'package-lock.json',
  'tsconfig.json',
  'vite.config.ts',
  '.env.local',
];

/** When a file, or any file in a folder, was last changed. 0 if it doesn't exist. */
function changedAt(file: string): number {
  const stats = statSync(file, { throwIfNoEntry: false });
  if (!stats) return 0;
  const inside = stats.isDirectory() ? readdirSync(file).map((name) => changedAt(path.join(file, name))) : [];
  return Math.max(stats.mtimeMs, ...inside);
}

/** Tells whether a build is older than the sources, so that a single test also runs with the current ones. */
function isOutdated(page: string): boolean {
  return changedAt(path.join(root, page)) <= Math.max(...SOURCES.map((name) => changedAt(path.join(root, name))));
}

function buildApp(): void {
  console.log('Building the app with test switches …');
  const vite = path.join(root, 'node_modules/vite/bin/vite.js');
  // Vitest sets NODE_ENV to "test", which would include React's development checks in the build
  const env = { ...process.env, NODE_ENV: 'production' };
  const args = [vite, 'build', '--mode', 'test', '--logLevel', 'error'];
  execFileSync(process.execPath, args, { cwd: root, env, stdio: 'inherit' });
}

/** All fixtures in one build: from a development server, each new phone would load hundreds of modules one by one. */
async function buildFixtures(): Promise<void> {
  const { define, resolve } = appConfig({ mode: 'test', command: 'build' });
  await build({
    configFile: false,
    root,
    base: '/dist/fixtures/',
    logLevel: 'error',
    // react-native-web has no animations if NODE_ENV is "test"
    define: { ...define, 'process.env.NODE_ENV': '"development"' },
    resolve,
    build: {
      outDir: path.join(root, 'dist/fixtures'),
      minify: false,
      rolldownOptions: { input: path.join(root, FIXTURE_PAGE) },
    },
  });
}

export default async function setup(project: TestProject) {
  if (isOutdated('dist/test/index.html')) buildApp();
  if (isOutdated(`dist/fixtures/${FIXTURE_PAGE}`)) await buildFixtures();
  const options = { configFile, mode: 'test', logLevel: 'error', preview: { host: '127.0.0.1', port: 0 } } as const;
  const app = await preview(options);
  // fixtures also show pictures from the source tree
  const files = await preview({ ...options, root, build: { outDir: root } });
  project.provide('appUrl', app.resolvedUrls!.local[0]!);
  project.provide('fixtureUrl', `${files.resolvedUrls!.local[0]!}dist/fixtures/${FIXTURE_PAGE}?module=/`);
  return async () => {
    await files.close();
    await app.close();
  };
}
