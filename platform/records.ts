// Texts by key in a database that all open pages of the app share. A page writes only the records that it has changed
// itself, so pages never have to compare or merge anything.
import { pickBy, sortBy } from 'es-toolkit';
import { createStore, promisifyRequest } from 'idb-keyval';
import { randomText } from './randomText';

export type Records = Record<string, string>;

/** Null removes a record. */
export type RecordChanges = Record<string, string | null>;

/** How many characters an ending page stores at most. The browser has room for some millions, for all pages together. */
const MOST_AT_END = 1_000_000;

function parse(text: string): RecordChanges {
  try {
    return JSON.parse(text) as RecordChanges;
  } catch {
    return {};
  }
}

export function openRecords(name: string) {
  const database = createStore(name, 'slices');
  const prefix = `${name} unwritten `;
  const ownKey = `${prefix}${Date.now()} ${randomText()}`;

  /** What ended pages couldn't write into the database, oldest first. Includes this page, if it continues after all. */
  const findUnwritten = () =>
    Object.keys(localStorage)
      .filter((key) => key.startsWith(prefix))
      .toSorted()
      .map((key) => {
        const text = localStorage.getItem(key)!;
        return { key, text, changes: parse(text) };
      });

  return {
    async read(): Promise<Records> {
      const [keys, texts] = await database('readonly', (records) =>
        Promise.all([promisifyRequest(records.getAllKeys()), promisifyRequest<string[]>(records.getAll())]),
      );
      const found = Object.fromEntries(keys.map((key, index) => [key, texts[index]!]));
      const unwritten = findUnwritten().map(({ changes }) => changes);
      return pickBy(Object.assign(found, ...unwritten) as RecordChanges, (text) => text !== null) as Records;
    },

    /** Resolves after the changes are in the database. */
    async write(changes: RecordChanges): Promise<void> {
      const unwritten = findUnwritten();
      const all = Object.assign({}, ...unwritten.map((left) => left.changes), changes) as RecordChanges;
      await database('readwrite', (records) => {
        for (const [key, text] of Object.entries(all)) {
          if (text === null) records.delete(key);
          else records.put(text, key);
        }
        // from here on, the browser completes the transaction even if the page is frozen
        records.transaction.commit();
        return promisifyRequest(records.transaction);
      });
      // the page may have stored newer ones meanwhile
      for (const { key, text } of unwritten) if (localStorage.getItem(key) === text) localStorage.removeItem(key);
    },

    /**
     * For an ending page, since iPhones drop database writes that start then. The next page reads and writes the changes.
     * If there isn't room for all, the shortest are stored, such as drafts.
     */
    storeAtEnd(changes: RecordChanges): void {
      const sizeOf = ([key, text]: [string, string | null]) => key.length + (text?.length ?? 0);
      const sorted = sortBy(Object.entries(changes), [sizeOf]);
      for (let limit = MOST_AT_END; sorted.length; limit /= 2) {
        let size = 0;
        const stored = sorted.filter((change) => (size += sizeOf(change)) < limit);
        try {
          localStorage.setItem(ownKey, JSON.stringify(Object.fromEntries(stored)));
          return;
        } catch (error) {
          if (!stored.length) throw error;
        }
      }
    },
  };
}
