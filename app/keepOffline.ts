import { difference } from 'es-toolkit';
import { readFileSync } from 'node:fs';
import path from 'node:path';
import type { Plugin, Rolldown } from 'vite';

const WORKER = path.join(import.meta.dirname, 'offlineWorker.js');

/** Removes the worker of an earlier production build at the same address. */
const LEAVE = `addEventListener('install', (event) => event.waitUntil(skipWaiting()));
addEventListener('activate', (event) => event.waitUntil((async () => {
  for (const name of await caches.keys()) if (name.startsWith('build ')) await caches.delete(name);
  await registration.unregister();
  for (const page of await clients.matchAll()) page.navigate(page.url);
})()));`;

/** Screens that open with the first tap on a conversation, a person, the search or a post. */
const LIKELY_SCREENS = [
  'zelto-app-base/chat/openers',
  'zelto-app-base/chat/screens/ChatPage',
  'zelto-app-base/chat/screens/ConversationOptionButton',
  'common-components/chat/title/ChatScreenTitle',
  'zelto-app-base/people/pages/UserPage',
  'zelto-app-base/people/pages/UserPageTitle',
  'zelto-app-base/search/SearchModal',
  'zelto-app-base/search/SearchHeader',
  'zelto-app-base/comments/FeedDetailPage',
  'zelto-app-base/comments/FeedDetailTitle',
];

/** Needed to start in English. */
const ENGLISH = 'zelto-app-base/strings/english';

/** Returns these files and all their imports, each after its own imports. */
function followImports(names: string[], bundle: Rolldown.OutputBundle): string[] {
  const entered = new Set<string>();
  const found: string[] = [];
  const add = (name: string) => {
    if (entered.has(name)) return;
    entered.add(name);
    const file = bundle[name];
    if (file?.type === 'chunk') file.imports.forEach(add);
    found.push(name);
  };
  names.forEach(add);
  return found;
}

function findScript(source: string, bundle: Rolldown.OutputBundle): string {
  const hasSource = (file: Rolldown.OutputAsset | Rolldown.OutputChunk) =>
    file.type === 'chunk' && Boolean(file.facadeModuleId?.replace(/\.tsx?$/, '').endsWith(`/${source}`));
  const file = Object.values(bundle).find(hasSource);
  if (!file) throw new Error(`No script has ${source}`);
  return file.fileName;
}

/** Adds the worker that stores the build on the phone. */
export function keepOffline(): Plugin {
  return {
    name: 'keep-offline',
    // the benchmarks build their own pages
    apply: ({ root }) => root === import.meta.dirname,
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
        // the last script contains the names of all others, so its own name changes with each of them
        const entry = Array.from(page.matchAll(/<script type="module"[^>]* src="([^"]+)"/g)).at(-1)![1]!;
        const toAddresses = (names: string[]) => names.map((name) => `/${name}`);
        const files = Object.keys(bundle).filter((name) => !/\.(?:map|html)$/.test(name));
        const firstScripts = files.filter((name) => page.includes(`"/${name}"`));
        const firstFiles = followImports([...firstScripts, findScript(ENGLISH, bundle)], bundle);
        const likelyScripts = followImports(
          LIKELY_SCREENS.map((screen) => findScript(screen, bundle)),
          bundle,
        );
        const source = readFileSync(WORKER, 'utf8')
          .replace('__FILES__', () => JSON.stringify(['/', ...toAddresses(files)]))
          .replace('__FIRST_FILES__', () => JSON.stringify(['/', ...toAddresses(firstFiles)]))
          .replace('__LIKELY_SCRIPTS__', () => JSON.stringify(toAddresses(difference(likelyScripts, firstFiles))))
          .replace('__ENTRY__', () => JSON.stringify(entry));
        this.emitFile({ type: 'asset', fileName: 'worker.js', source });
      },
    },
  };
}
