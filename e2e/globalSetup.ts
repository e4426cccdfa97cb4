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

export default async function setup(project: TestProject) {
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
