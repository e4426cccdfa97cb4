import { isIdentified } from 'zelto-app-base/model/identified';

export type Check = (value: unknown) => boolean;

/** Real records lie a few levels deep. Following one that is nested without end would fail for the whole answer. */
const DEEPEST_LEVEL = 30;

interface Shape {
  /** The names of lists whose records are told apart by their ids, separated by spaces. */
  lists: string;
  /** By name: what a field has to be. */
  fields?: ReadonlyMap<string, Check>;
}

/**
 * Gives a function that takes out of an answer what the client can't read: fields of another type than theirs, what is
 * missing in lists, and records that can't be told from others. So one that somebody has got wrong doesn't take the rest
 * along. There may be thousands of records, so the answer itself is changed.
 *
 * @__NO_SIDE_EFFECTS__
 */
export function createReader({ lists, fields }: Shape) {
  const identified: ReadonlySet<string> = new Set(lists.split(' '));

  function readList(items: unknown[], areIdentified: boolean, level: number): unknown[] {
    items.forEach((item, index) => (items[index] = read(item, level)));
    const isReadable = (item: unknown) => item !== null && (!areIdentified || isIdentified(item));
    return items.every(isReadable) ? items : items.filter(isReadable);
  }

  function readField(name: string, value: unknown, level: number): unknown {
    if (value === null) return null;
    if (fields?.get(name)?.(value) === false) return undefined;
    if (!identified.has(name)) return read(value, level);
    return Array.isArray(value) ? readList(value, true, level) : undefined;
  }

  /** Null for what can't be read at all. */
  function read(value: unknown, levelAbove: number): unknown {
    if (typeof value !== 'object' || !value) return value;
    const level = levelAbove + 1;
    if (level > DEEPEST_LEVEL) return null;
    if (Array.isArray(value)) return readList(value, false, level);
    const record = value as Record<string, unknown>;
    for (const name in record) {
      const field = record[name];
      const readable = readField(name, field, level);
      if (readable !== field) record[name] = readable;
    }
    return value;
  }

  return <Value>(value: Value): Value => read(value, 0) as Value;
}

const keepRecords = createReader({ lists: 'feeds comments activities notifies profiles objects payloads' });

/**
 * Reads an answer with a list of posts, comments, people or notifications.
 *
 * @__NO_SIDE_EFFECTS__
 */
export const listed =
  <Reply>(decode: (body: never) => Reply) =>
  (body: unknown): Reply =>
    decode(keepRecords(body) as never);
