import { execFileSync } from 'node:child_process';
import { readdirSync, statSync } from 'node:fs';
import path from 'node:path';
import { createServer, preview } from 'vite';
import type { TestProject } from 'vitest/node';

declare module 'vitest' {
  interface ProvidedContext {
    /** Address of the production build with test switches. */
    appUrl: string;
    /** Address that shows a module of the source tree in a page of its own: add the module's path. */
    fixtureUrl: string;
  }
}

const root = path.resolve(import.meta.dirname, '..');
const configFile = path.join(root, 'vite.config.ts');

/** What the build is made of. */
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

/** When a file was last changed, or anything in a folder; 0 without either. */
function changedAt(file: string): number {
  const stats = statSync(file, { throwIfNoEntry: false });
  if (!stats) return 0;
  const inside = stats.isDirectory() ? readdirSync(file).map((name) => changedAt(path.join(file, name))) : [];
  return Math.max(stats.mtimeMs, ...inside);
}

/** So that a journey which is run alone finds the app as it stands in the sources. */
function buildIfChanged(): void {
  const newest = Math.max(...SOURCES.map((name) => changedAt(path.join(root, name))));
  if (newest < changedAt(path.join(root, 'dist/test/index.html'))) return;
  console.log('Building the app with test switches …');
  const vite = path.join(root, 'node_modules/vite/bin/vite.js');
  // Vitest sets NODE_ENV to "test", which would build in React's checks for developers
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
      // found before the first page asks for them: a package found later would reload the page in the middle of a test
      entries: ['**/*.fixture.{ts,tsx}'],
      // what an earlier run has found may lack what has been written since
      force: true,
      // for "test" react-native-web leaves all animations out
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
