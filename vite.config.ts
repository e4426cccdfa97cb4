import react from '@vitejs/plugin-react';
import path from 'node:path';
import { defineConfig, loadEnv } from 'vite';
import { brand } from './app/brand.ts';
import { BUILD_SETTINGS } from './app/buildSettings.ts';
import { FILES, WITHOUT_EFFECTS } from './app/firstLoad.ts';
import { keepOffline } from './app/keepOffline.ts';
import { separateLanguages } from './app/languages.ts';
import { preloadFonts } from './app/preloadFonts.ts';

const root = import.meta.dirname;

/** `--mode test` includes the settings for tests (platform/phoneTest.ts) and builds into a separate folder. */
export default defineConfig(({ mode }) => {
  const environment = loadEnv(mode, root, '');
  const settings = Object.fromEntries(
    Object.entries(BUILD_SETTINGS).map(([name, standard]) => [name, environment[name] ?? standard]),
  );
  return {
    root: path.join(root, 'app'),
    cacheDir: path.join(root, 'node_modules/.vite'),
    plugins: [react(), brand(settings), separateLanguages(settings), preloadFonts(), keepOffline()],
    define: {
      __BUILD_SETTINGS__: JSON.stringify(settings),
      __PHONE_TEST__: JSON.stringify(mode === 'test'),
      __DEV__: JSON.stringify(mode === 'development'),
      // react-native-web's animations use this name when they are stopped
      global: 'globalThis',
    },
    resolve: {
      alias: { 'react-native': path.join(root, 'platform/components') },
      tsconfigPaths: true,
    },
    build: {
      outDir: path.join(root, mode === 'test' ? 'dist/test' : 'dist/app'),
      emptyOutDir: true,
      target: 'es2022',
      chunkSizeWarningLimit: 1000,
      rolldownOptions: {
        treeshake: { moduleSideEffects: [{ test: WITHOUT_EFFECTS, sideEffects: false }] },
        output: { codeSplitting: { groups: FILES } },
      },
    },
    optimizeDeps: {
      // finds all packages before the first page loads; finding one later would reload the page
      entries: ['*.html', '../{common-components,platform,zelto-app-base}/**/*.{ts,tsx}', '!**/*.test.*'],
    },
    server: { host: '127.0.0.1', port: 4100, fs: { allow: [root] } },
  };
});
