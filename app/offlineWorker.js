// Stores this build on the phone, so that the app starts from there, with or without a connection. The build inserts
// its file names here.
const FILES = new Set(__FILES__);
/** The files that every start needs. */
const FIRST_FILES = __FIRST_FILES__;
/** Scripts that the first taps after a start probably need. Dependencies come first. */
const LIKELY_SCRIPTS = __LIKELY_SCRIPTS__;
const ENTRY = __ENTRY__;

const PAGE = '/';
const PREFIX = 'build ';
const CACHE = PREFIX + ENTRY;

/** Set by the page on a metered connection. Then, apart from the first files, only those that are used are stored. */
const isSparing = new URL(location).searchParams.has('sparing');

const isNamedByContent = (file) => file.startsWith('/assets/');

/** For a missing file, servers may return the page instead, or the page of a newer build. */
async function belongsHere(file, reply) {
  if (!reply.ok) return false;
  if (file === PAGE) return (await reply.clone().text()).includes(ENTRY);
  return !/html/.test(reply.headers.get('Content-Type'));
}

async function keep(cache, file) {
  const kept = isNamedByContent(file) && (await caches.match(file, { ignoreVary: true }));
  const reply = kept || (await fetch(file, { cache: isNamedByContent(file) ? 'default' : 'no-cache' }));
  if (!(await belongsHere(file, reply))) throw new Error(`${file} belongs to another build`);
  await cache.put(file, reply);
}

async function keepAll(files) {
  const cache = await caches.open(CACHE);
  const left = [...files];
  // only a few at a time, since the open page needs the connection too
  const work = async () => {
    for (let file = left.pop(); file; file = left.pop()) await keep(cache, file);
  };
  await Promise.all([work(), work(), work()]);
}

async function install() {
  await keepAll(isSparing ? FIRST_FILES : FILES);
  await skipWaiting();
}

/** Stores files that the page loaded before the worker existed. */
async function keepUsed(addresses) {
  const cache = await caches.open(CACHE);
  const kept = new Set((await cache.keys()).map(({ url }) => url));
  const missing = addresses.filter((address) => !kept.has(address)).map((address) => address.replace(location.origin, ''));
  await keepAll(missing.filter((file) => FILES.has(file)));
}

/** Deletes earlier builds when only one page is open. The build that this page uses is kept. */
async function forgetEarlierBuilds(runningEntry) {
  const pages = await clients.matchAll({ type: 'window', includeUncontrolled: true });
  if (pages.length > 1) return;
  const builds = (await caches.keys()).filter((name) => name.startsWith(PREFIX));
  const earlier = builds.slice(0, Math.max(builds.indexOf(CACHE), 0));
  await Promise.all(earlier.filter((name) => name !== PREFIX + runningEntry).map((name) => caches.delete(name)));
}

async function answer(event, file) {
  // some servers vary their replies by headers that differ between requests of the page and of this worker
  const kept = await caches.match(file, { ignoreVary: true, ...(!isNamedByContent(file) && { cacheName: CACHE }) });
  if (kept) return kept;
  const reply = await fetch(event.request);
  if (FILES.has(file) && (await belongsHere(file, reply))) {
    const copy = reply.clone();
    event.waitUntil(caches.open(CACHE).then((cache) => cache.put(file, copy)));
  }
  return reply;
}

addEventListener('install', (event) => event.waitUntil(install()));
addEventListener('activate', (event) => event.waitUntil(clients.claim()));
addEventListener('message', (event) => {
  const { runningEntry, used } = event.data;
  event.ports[0].postMessage({ entry: ENTRY, likelyScripts: LIKELY_SCRIPTS });
  event.waitUntil(Promise.all([keepUsed(used), forgetEarlierBuilds(runningEntry)]));
});
addEventListener('fetch', (event) => {
  const { method, mode, url } = event.request;
  const { origin, pathname } = new URL(url);
  // the service may have the same host; and if the page fetches itself, it needs the server's version
  const isOurs = pathname === PAGE ? mode === 'navigate' : isNamedByContent(pathname) || FILES.has(pathname);
  if (origin === location.origin && method === 'GET' && isOurs) event.respondWith(answer(event, pathname));
});
