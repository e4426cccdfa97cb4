// Pictures that need request headers. A browser sends none for an <img>, so each is fetched once for all views that show it.

interface SharedFetch {
  views: number;
  abort: AbortController;
  address: Promise<string>;
  /** The object URL, once there is one. */
  loaded?: string;
  freeing?: ReturnType<typeof setTimeout>;
}

export type Headers = Readonly<Record<string, string>>;

/** How long a picture outlives its last view in ms: a row that scrolls out and back finds it again. */
const KEPT_FOR = 10_000;

const fetches = new Map<string, SharedFetch>();

const keyOf = (uri: string, headers: Headers) => JSON.stringify([uri, Object.entries(headers).sort()]);

async function fetchPicture(uri: string, headers: Headers, signal: AbortSignal): Promise<string> {
  const response = await fetch(uri, { headers, signal });
  if (!response.ok) throw new Error(`The picture could not be loaded: status ${response.status}.`);
  return URL.createObjectURL(await response.blob());
}

function start(key: string, uri: string, headers: Headers): SharedFetch {
  const abort = new AbortController();
  const shared: SharedFetch = { views: 0, abort, address: fetchPicture(uri, headers, abort.signal) };
  shared.address.then(
    (address) => {
      if (fetches.get(key) === shared) shared.loaded = address;
      else URL.revokeObjectURL(address);
    },
    () => {
      // the next view tries again
      if (fetches.get(key) === shared) fetches.delete(key);
    },
  );
  fetches.set(key, shared);
  return shared;
}

function free(key: string, shared: SharedFetch) {
  if (fetches.get(key) === shared) fetches.delete(key);
  shared.abort.abort();
  if (shared.loaded) URL.revokeObjectURL(shared.loaded);
}

/** The picture's object URL if another view has fetched it already. */
export function findPicture(uri: string, headers: Headers): string | undefined {
  return fetches.get(keyOf(uri, headers))?.loaded;
}

/** Holds a picture for one view until `release`. */
export function holdPicture(uri: string, headers: Headers): { address: Promise<string>; release(): void } {
  const key = keyOf(uri, headers);
  const shared = fetches.get(key) ?? start(key, uri, headers);
  clearTimeout(shared.freeing);
  shared.views += 1;
  return {
    address: shared.address,
    release() {
      shared.views -= 1;
      if (shared.views === 0) shared.freeing = setTimeout(() => free(key, shared), shared.loaded ? KEPT_FOR : 0);
    },
  };
}
