import { isEqual, withTimeout } from 'es-toolkit';
import { createStore, get as read, getMany, promisifyRequest, update, type UseStore } from 'idb-keyval';
import { writeTwice } from './files/disk';
import { createQueue } from './queue';

interface SealedText {
  iv: Uint8Array<ArrayBuffer>;
  bytes: ArrayBuffer;
}

const ENCRYPTION_KEY = 'encryption-key';
const ALGORITHM = 'AES-GCM';

/** How long the browser may take to open the database, in ms. */
const LONGEST_WAIT = 10_000;

/** Delay before storing a text again after a failure, in ms. */
const RETRY_AFTER = 10_000;

const texts = createStore('secure-storage', 'texts');
let opened: Promise<unknown> | undefined;
let openedInTime: Promise<unknown> | undefined;

/** Sometimes browsers never answer a page's request to open the database. Then operations fail until it is open. */
const database: UseStore = async (mode, use) => {
  const opening = (opened ??= texts('readonly', () => undefined).catch(() => undefined));
  openedInTime ??= withTimeout(() => opening, LONGEST_WAIT);
  await Promise.race([opening, openedInTime]);
  return texts(mode, use);
};

/**
 * Texts that couldn't be stored encrypted. They stay here until they can be stored or the page ends, and are never
 * stored unencrypted.
 */
const memory = new Map<string, string>();
let retry: ReturnType<typeof setTimeout> | undefined;
let encryptionKey: Promise<CryptoKey> | undefined;
const inOrder = createQueue();

/** Scripts can use the key but not read it. If two pages start together, both use the key that was stored first. */
async function loadKey(): Promise<CryptoKey> {
  const old = await read<CryptoKey>(ENCRYPTION_KEY, database);
  if (old) return old;
  const fresh = await crypto.subtle.generateKey({ name: ALGORITHM, length: 256 }, false, ['encrypt', 'decrypt']);
  await update<CryptoKey>(ENCRYPTION_KEY, (kept) => kept ?? fresh, database);
  return (await read<CryptoKey>(ENCRYPTION_KEY, database)) ?? fresh;
}

function getKey(): Promise<CryptoKey> {
  encryptionKey ??= loadKey().catch((error: unknown) => {
    encryptionKey = undefined;
    throw error;
  });
  return encryptionKey;
}

const entryOf = (key: string) => `text:${key}`;

/** What this page has last read or written, by key. */
const known = new Map<string, SealedText | undefined>();

/** Stores or removes a text. With `isCareful`, a text that another page has stored in the meantime stays. */
async function put(key: string, sealed?: SealedText, isCareful = false): Promise<void> {
  if (!('indexedDB' in globalThis)) return;
  await database('readwrite', async (records) => {
    const stored = await promisifyRequest<SealedText | undefined>(records.get(entryOf(key)));
    if (isCareful && !isEqual(stored?.iv, known.get(key)?.iv)) return;
    if (sealed) records.put(sealed, entryOf(key));
    else records.delete(entryOf(key));
    await promisifyRequest(records.transaction);
  });
  known.set(key, sealed);
}

async function open(key: string): Promise<string | undefined> {
  const [encryptionKey, sealed] = (await getMany([ENCRYPTION_KEY, entryOf(key)], database)) as [CryptoKey?, SealedText?];
  known.set(key, sealed);
  if (!sealed || !encryptionKey) return undefined;
  try {
    const bytes = await crypto.subtle.decrypt({ name: ALGORITHM, iv: sealed.iv }, encryptionKey, sealed.bytes);
    return new TextDecoder().decode(bytes);
  } catch {
    return undefined;
  }
}

async function seal(text: string): Promise<SealedText> {
  const iv = crypto.getRandomValues(new Uint8Array(12));
  return { iv, bytes: await crypto.subtle.encrypt({ name: ALGORITHM, iv }, await getKey(), new TextEncoder().encode(text)) };
}

async function keep(key: string, text: string, isCareful?: boolean): Promise<void> {
  try {
    await writeTwice(async () => put(key, await seal(text), isCareful));
    memory.delete(key);
  } catch {
    memory.set(key, text);
    // otherwise the next page would find the old text
    await put(key).catch(() => undefined);
    if (globalThis.crypto?.subtle) retry ??= setTimeout(keepAgain, RETRY_AFTER);
  }
}

/** Storing may work later, for example if the disk was full. */
function keepAgain(): void {
  retry = undefined;
  void inOrder(async () => {
    for (const [key, text] of memory) await keep(key, text);
  });
}

/** Short secrets, encrypted on the phone. A text that can't be decrypted any more counts as missing. */
export const secureStorage = {
  /** Rejects if the database fails. */
  get: (key: string): Promise<string | undefined> => inOrder(async () => memory.get(key) ?? (await open(key))),

  set: (key: string, text: string): Promise<void> => inOrder(() => keep(key, text)),

  /** Stores or removes a text, unless another page has stored a newer one since this page has read or stored it. */
  replace: (key: string, text?: string): Promise<void> =>
    inOrder(async () => {
      if (text !== undefined) return keep(key, text, true);
      memory.delete(key);
      await put(key, undefined, true);
    }),

  remove: (key: string): Promise<void> =>
    inOrder(async () => {
      memory.delete(key);
      await put(key);
    }),
};
