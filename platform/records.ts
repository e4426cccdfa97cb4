// Texts by key in a database that all open pages of the app share. A page writes only the records that it has changed
// itself, so pages never have to compare or merge anything.
import { pickBy, sortBy } from 'es-toolkit';
import { createStore, promisifyRequest } from 'idb-keyval';
import { randomText } from './randomText';

export type Records = Record<string, string>;

/** Null removes a record. */
export type RecordChanges = Record<string, string | null>;

/** How many characters an ending page leaves at most. The browser has room for some millions, for all pages together. */
const MOST_LEFT = 1_000_000;

function parse(text: string): RecordChanges {
  try {
    return JSON.parse(text) as RecordChanges;
  } catch {
    return {};
  }
}

export function openRecords(name: string) {
  const database = createStore(name, 'slices');
  const lastWords = `${name} last words `;
  const ownWords = lastWords + randomText();

  /** What ended pages have left, and this one if it continues after all. It is older than any change from now on. */
  const findLeft = () =>
    Object.keys(localStorage).flatMap((key) => {
      const text = localStorage.getItem(key)!;
      if (key.startsWith(lastWords)) return { key, text, changes: parse(text) };
      // older versions left each slice separately
      if (key.startsWith(`${name}:`)) return { key, text, changes: { [key.slice(name.length + 1)]: parse(text) } as never };
      return [];
    });

  return {
    /** Older versions of the app have stored objects. */
    async read(): Promise<Record<string, unknown>> {
      const [keys, texts] = await database('readonly', (records) =>
        Promise.all([promisifyRequest(records.getAllKeys()), promisifyRequest<unknown[]>(records.getAll())]),
      );
      const found = Object.fromEntries(keys.map((key, place) => [key, texts[place]]));
      const left = findLeft().map((words) => words.changes);
      return pickBy(Object.assign(found, ...left) as Record<string, unknown>, (text) => text !== null);
    },

    /** Resolves after the changes are in the database. */
    async write(changes: RecordChanges): Promise<void> {
      const left = findLeft();
      const all = Object.assign({}, ...left.map((words) => words.changes), changes) as RecordChanges;
      await database('readwrite', (records) => {
        for (const [key, text] of Object.entries(all)) {
          if (text === null) records.delete(key);
          else records.put(text, key);
        }
        // from here on, the browser completes the transaction even if the page is frozen
        records.transaction.commit();
        return promisifyRequest(records.transaction);
      });
      // the page may have left newer ones meanwhile
      for (const { key, text } of left) if (localStorage.getItem(key) === text) localStorage.removeItem(key);
    },

    /**
     * For an ending page, since iPhones drop database writes that start then. The shortest records, such as drafts, are
     * the most important ones.
     */
    leave(changes: RecordChanges): void {
      let room = MOST_LEFT;
      const sizeOf = ([key, text]: [string, string | null]) => key.length + (text?.length ?? 0);
      const left = sortBy(Object.entries(changes), [sizeOf]).filter((change) => (room -= sizeOf(change)) > 0);
      if (left.length) localStorage.setItem(ownWords, JSON.stringify(Object.fromEntries(left)));
    },
  };
}
