import { isIdentified } from 'zelto-app-base/model/identified';

export type Check = (value: unknown) => boolean;

/** Real records have only a few levels. Endlessly nested data would otherwise make the whole response fail. */
const DEEPEST_LEVEL = 30;

/** Texts that users can read in full, however long they are. They are only shortened where they are drawn. */
const READ_IN_FULL: ReadonlySet<string> = new Set(['description', 'message', 'text', 'content']);

/** Longer than any valid name, title or address. */
const LONGEST = 4000;

/** More items than any valid list has, such as the members of a large room. */
const MOST_ITEMS = 10_000;

/**
 * Shortens texts and lists that would make the app slow wherever they are drawn, searched, sorted or stored. Changes the
 * reply itself.
 */
export function shorten<Value>(value: Value, level = 0): Value {
  if (typeof value !== 'object' || !value || level > DEEPEST_LEVEL) return value;
  if (Array.isArray(value) && value.length > MOST_ITEMS) value.length = MOST_ITEMS;
  const fields = value as Record<string, unknown>;
  for (const name in fields) {
    const field = fields[name];
    if (typeof field !== 'string') shorten(field, level + 1);
    else if (field.length > LONGEST && !READ_IN_FULL.has(name)) fields[name] = field.slice(0, LONGEST);
  }
  return value;
}

interface Shape {
  /** Names of lists whose records need an id, separated by spaces. */
  lists: string;
  /** The check for each field, by name. */
  fields?: ReadonlyMap<string, Check>;
  /** The largest number of records in one of these lists. */
  most?: number;
}

/**
 * Returns a function that removes invalid data from a response: fields with the wrong type, empty list items, and
 * records without a valid id. So one invalid record doesn't break the others. The response is changed in place, because
 * it may contain thousands of records.
 *
 * @__NO_SIDE_EFFECTS__
 */
export function createReader({ lists, fields, most = MOST_ITEMS }: Shape) {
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
    return Array.isArray(value) ? readList(value.length > most ? value.slice(0, most) : value, true, level) : undefined;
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
      if (readable === undefined) delete record[name];
      else if (readable !== field) record[name] = readable;
    }
    return value;
  }

  return <Value>(value: Value): Value => read(value, 0) as Value;
}

/** Checks for one of these types. */
export const isOf =
  (...types: string[]): Check =>
  (value) =>
    types.includes(typeof value);

/** One check for several fields. */
export const named = (check: Check, names: string) => names.split(' ').map((name) => [name, check] as const);

const keepRecords = createReader({
  lists: 'feeds comments activities notifies profiles objects payloads',
  fields: new Map([
    ...named(isOf('string'), 'title description message'),
    ...named(isOf('number'), 'views heat numberOfReplys totalReplys totalCount mutualCount'),
    ...named(Array.isArray, 'interests topics'),
  ]),
  // the longest page that the app asks for
  most: 2000,
});

/**
 * Wraps a decoder for lists of posts, comments, people or notifications, so that it gets only valid records.
 *
 * @__NO_SIDE_EFFECTS__
 */
export const listed =
  <Reply>(decode: (body: never) => Reply) =>
  (body: unknown): Reply =>
    decode(keepRecords(body) as never);
