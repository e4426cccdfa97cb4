// Pictures that an <img> can't load itself, since they need request headers or are stored on the phone. Each is loaded
// once for all its views.
import { readFile } from 'platform/files/disk';

interface HeldPicture {
  views: number;
  abort: AbortController;
  address: Promise<string>;
  /** The object URL, once loaded. */
  loaded?: string;
  freeing?: ReturnType<typeof setTimeout>;
}

type RequestHeaders = Readonly<Record<string, string>>;

const isFile = (uri: string) => uri.startsWith('file://');

export const needsFetch = (uri: string, headers: RequestHeaders = {}) => isFile(uri) || Object.keys(headers).length > 0;

/** How long a picture is kept after its last view is removed, in ms, so that a row can scroll out and back in. */
const KEPT_FOR = 10_000;

const pictures = new Map<string, HeldPicture>();

const keyOf = (uri: string, headers: RequestHeaders) => JSON.stringify([uri, Object.entries(headers).sort()]);

async function readPicture(uri: string, headers: RequestHeaders, signal: AbortSignal): Promise<string> {
  if (isFile(uri)) {
    const file = await readFile(uri);
    if (!file) throw new Error('The picture is no longer on the disk.');
    return URL.createObjectURL(file);
  }
  const response = await fetch(uri, { headers, signal });
  if (!response.ok) throw new Error(`The picture could not be loaded: status ${response.status}.`);
  return URL.createObjectURL(await response.blob());
}

function start(key: string, uri: string, headers: RequestHeaders): HeldPicture {
  const abort = new AbortController();
  const shared: HeldPicture = { views: 0, abort, address: readPicture(uri, headers, abort.signal) };
  shared.address.then(
    (address) => {
      if (pictures.get(key) === shared) shared.loaded = address;
      else URL.revokeObjectURL(address);
    },
    () => {
      // the next view tries again
      if (pictures.get(key) === shared) pictures.delete(key);
    },
  );
  pictures.set(key, shared);
  return shared;
}

function free(key: string, shared: HeldPicture) {
  if (pictures.get(key) === shared) pictures.delete(key);
  shared.abort.abort();
  if (shared.loaded) URL.revokeObjectURL(shared.loaded);
}

/** The picture's object URL, if another view has already loaded it. */
export function findPicture(uri: string, headers: RequestHeaders = {}): string | undefined {
  return pictures.get(keyOf(uri, headers))?.loaded;
}

/** Keeps a picture for one view until `release` is called. */
export function holdPicture(uri: string, headers: RequestHeaders = {}): { address: Promise<string>; release(): void } {
  const key = keyOf(uri, headers);
  const shared = pictures.get(key) ?? start(key, uri, headers);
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
