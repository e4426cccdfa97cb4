import { execFileSync } from 'node:child_process';
import { readdirSync, statSync } from 'node:fs';
import path from 'node:path';
import { createServer, preview } from 'vite';
import type { TestProject } from 'vitest/node';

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

/** Everything that affects the build. */
const SOURCES = [
  'app',
  'common-components',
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

/** Builds the app if necessary, so that a single test also runs with the current sources. */
function buildIfChanged(): void {
  const newest = Math.max(...SOURCES.map((name) => changedAt(path.join(root, name))));
  if (newest < changedAt(path.join(root, 'dist/test/index.html'))) return;
  console.log('Building the app with test switches …');
  const vite = path.join(root, 'node_modules/vite/bin/vite.js');
  // Vitest sets NODE_ENV to "test", which would include React's development checks in the build
  const env = { ...process.env, NODE_ENV: 'production' };
  const args = [vite, 'build', '--mode', 'test', '--logLevel', 'error'];
  execFileSync(process.execPath, args, { cwd: root, env, stdio: 'inherit' });
}

export default async function setup(project: TestProject) {
  buildIfChanged();
  const app = await preview({ configFile, mode: 'test', logLevel: 'error', preview: { host: '127.0.0.1', port: 0 } });
  const fixtures = await createServer({
    configFile,
    mode: 'test',
    root,
    logLevel: 'error',
    cacheDir: path.join(root, 'node_modules/.vite-fixtures'),
    optimizeDeps: {
      // finds all packages before the first page loads; finding one later would reload the page during a test
      entries: ['**/*.fixture.{ts,tsx}'],
      // the results of an earlier run may be outdated
      force: true,
      // react-native-web has no animations if NODE_ENV is "test"
      rolldownOptions: { transform: { define: { 'process.env.NODE_ENV': '"development"' } } },
    },
    server: { host: '127.0.0.1', port: 0, strictPort: false, hmr: false, watch: null },
  });
  await fixtures.listen();
  project.provide('appUrl', app.resolvedUrls!.local[0]!);
  project.provide('fixtureUrl', `${fixtures.resolvedUrls!.local[0]!}e2e/fixture.html?module=/`);
  return async () => {
    await fixtures.close();
    await app.close();
  };
}
