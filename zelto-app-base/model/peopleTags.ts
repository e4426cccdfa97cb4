import { TAG_TYPE_PEOPLE } from './domain';

export const PEOPLE_TAG_OPEN_CHAR = '\u0080';
export const PEOPLE_TAG_CLOSE_CHAR = '\u0081';

/** A mention of a person. Other fields of the tag are kept. */
export interface PeopleTag {
  id: string;
  /** Empty if the author's device didn't know the name. */
  name: string;
  type: typeof TAG_TYPE_PEOPLE;
}

/** Encodes a mention as text for a message, post or comment. */
export function encodePeopleTag(person?: { id?: string; name?: string | null } | null): string {
  if (!person) return '';
  const json = JSON.stringify({ id: person.id, name: person.name || '', type: TAG_TYPE_PEOPLE });
  const bytes = Array.from(new TextEncoder().encode(json), (byte) => String.fromCharCode(byte));
  return PEOPLE_TAG_OPEN_CHAR + btoa(bytes.join('')) + PEOPLE_TAG_CLOSE_CHAR;
}

function readJson(encoded: string): unknown {
  try {
    const base64 = encoded
      .replaceAll('-', '+')
      .replaceAll('_', '/')
      .replace(/[^A-Za-z\d+/]/g, '');
    const bytes = Uint8Array.from(atob(base64), (char) => char.charCodeAt(0));
    return JSON.parse(new TextDecoder().decode(bytes));
  } catch {
    return {};
  }
}

const textOf = (value: unknown) => (typeof value === 'string' ? value : undefined);

/**
 * Returns an empty object for a text that isn't a tag, and null for a tag without a record. Tags come from other users
 * and may contain anything.
 */
export function decodePeopleTag(text?: string | null): Partial<PeopleTag> | null {
  if (!text || text.length < 3 || !text.startsWith(PEOPLE_TAG_OPEN_CHAR) || !text.endsWith(PEOPLE_TAG_CLOSE_CHAR)) {
    return {};
  }
  const value = readJson(text.slice(1, -1));
  const tag: unknown = Array.isArray(value) && value.length ? value[0] : value;
  if (typeof tag !== 'object' || !tag) return null;
  const { id, name }: { id?: unknown; name?: unknown } = tag;
  return { ...tag, id: textOf(id), name: textOf(name) };
}
