import { readFileSync } from 'node:fs';
import path from 'node:path';
import type { Plugin, Rolldown } from 'vite';

const WORKER = path.join(import.meta.dirname, 'offlineWorker.js');

/** Ends the worker that a production build has left behind under the same address. */
const LEAVE = `addEventListener('install', () => skipWaiting());
addEventListener('activate', (event) => event.waitUntil((async () => {
  for (const name of await caches.keys()) if (name.startsWith('build ')) await caches.delete(name);
  await registration.unregister();
  for (const page of await clients.matchAll()) page.navigate(page.url);
})()));`;

/** What the page names, and what that imports. */
function findFirstFiles(page: string, bundle: Rolldown.OutputBundle): string[] {
  const found = new Set<string>();
  const add = (name: string) => {
    if (found.has(name)) return;
    found.add(name);
    const file = bundle[name];
    if (file?.type === 'chunk') file.imports.forEach(add);
  };
  Object.keys(bundle)
    .filter((name) => page.includes(`"/${name}"`))
    .forEach(add);
  return [...found];
}

/** Delivers the worker that keeps the build on the phone. */
export function keepOffline(): Plugin {
  return {
    name: 'keep-offline',
    configureServer({ middlewares }) {
      middlewares.use('/worker.js', (_request, response) => {
        response.setHeader('Content-Type', 'text/javascript');
        response.end(LEAVE);
      });
    },
    generateBundle: {
      order: 'post',
      handler(_, bundle) {
        const page = String((bundle['index.html'] as Rolldown.OutputAsset).source);
        // the last script names all others, and so has another name itself whenever one of them changes
        const entry = Array.from(page.matchAll(/<script type="module"[^>]* src="([^"]+)"/g)).at(-1)![1]!;
        const toAddresses = (names: string[]) => JSON.stringify(['/', ...names.map((name) => `/${name}`)]);
        const files = Object.keys(bundle).filter((name) => !/\.(?:map|html)$/.test(name));
        const source = readFileSync(WORKER, 'utf8')
          .replace('__FILES__', () => toAddresses(files))
          .replace('__FIRST_FILES__', () => toAddresses(findFirstFiles(page, bundle)))
          .replace('__ENTRY__', () => JSON.stringify(entry));
        this.emitFile({ type: 'asset', fileName: 'worker.js', source });
      },
    },
  };
}
