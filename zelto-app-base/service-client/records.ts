import { isIdentified } from 'zelto-app-base/model/identified';

export type Check = (value: unknown) => boolean;

/** Real records have only a few levels. Endlessly nested data would otherwise make the whole response fail. */
const DEEPEST_LEVEL = 30;

interface Shape {
  /** Names of lists whose records need an id, separated by spaces. */
  lists: string;
  /** The check for each field, by name. */
  fields?: ReadonlyMap<string, Check>;
}

/**
 * Returns a function that removes invalid data from a response: fields with the wrong type, empty list items, and
 * records without a valid id. So one invalid record doesn't break the others. The response is changed in place, because
 * it may contain thousands of records.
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

  /** Returns null for data that is nested too deeply. */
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
 * Wraps a decoder for lists of posts, comments, people or notifications, so that it gets only valid records.
 *
 * @__NO_SIDE_EFFECTS__
 */
export const listed =
  <Reply>(decode: (body: never) => Reply) =>
  (body: unknown): Reply =>
    decode(keepRecords(body) as never);
