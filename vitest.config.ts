import { availableParallelism } from 'node:os';
import { defineConfig } from 'vitest/config';
import appConfig from './vite.config.ts';

const { cacheDir, define, resolve, plugins } = appConfig({ mode: 'test', command: 'serve' });

/** In ms. Longer than the default, since the machine may be busy. */
const BUSY_MACHINE_TIMEOUT = 30_000;

/** Vitest's default is one fewer, which takes twice as long on two cores. */
const CORES = availableParallelism();

/** Unit tests are next to the code. End-to-end tests and all files named *.browser.test.ts run in a real Chromium. */
export default defineConfig({
  test: {
    projects: [
      {
        cacheDir,
        define,
        plugins,
        resolve,
        test: {
          name: 'unit',
          include: ['{app,common-components,native,platform,service,zelto-app-base}/**/*.test.{ts,tsx}'],
          exclude: ['**/*.browser.test.ts', '**/node_modules/**'],
          environment: 'jsdom',
          // processes load jsdom once, not for every file
          pool: 'vmForks',
          setupFiles: './scripts/patience.ts',
          testTimeout: BUSY_MACHINE_TIMEOUT,
          hookTimeout: BUSY_MACHINE_TIMEOUT,
          restoreMocks: true,
          maxWorkers: CORES,
          server: { deps: { inline: [/react-native-web/] } },
        },
      },
      {
        // makes fonts with packages that don't work in the pool above
        test: {
          name: 'scripts',
          include: ['scripts/**/*.test.ts'],
          testTimeout: BUSY_MACHINE_TIMEOUT,
          maxWorkers: CORES,
        },
      },
      {
        cacheDir,
        define,
        plugins,
        resolve,
        test: {
          name: 'journeys',
          include: ['e2e/**/*.test.ts', '**/*.browser.test.ts'],
          exclude: ['**/node_modules/**'],
          environment: 'node',
          globalSetup: './e2e/globalSetup.ts',
          // each step has a limit of its own, so this one must not end a test that only makes slow progress
          testTimeout: 6 * BUSY_MACHINE_TIMEOUT,
          expect: { poll: { timeout: 15_000 } },
          hookTimeout: 60_000,
          // each worker controls a browser; more workers than cores would only slow down all tests
          maxWorkers: Math.min(4, CORES),
        },
      },
    ],
  },
});
