import { TAG_TYPE_PEOPLE } from './domain';

export const PEOPLE_TAG_OPEN_CHAR = '\u0080';
export const PEOPLE_TAG_CLOSE_CHAR = '\u0081';

/** A mention of a person. Whatever else a tag holds comes along as it is. */
export interface PeopleTag {
  id: string;
  /** Empty when whoever wrote the tag did not know it. */
  name: string;
  type: typeof TAG_TYPE_PEOPLE;
}

/** The text that stands for a person inside a message, a post or a comment. */
export function encodePeopleTag(person?: { id?: string; name?: string | null } | null): string {
  if (!person) return '';
  const json = JSON.stringify({ id: person.id, name: person.name || '', type: TAG_TYPE_PEOPLE });
  const bytes = Array.from(new TextEncoder().encode(json), (byte) => String.fromCharCode(byte));
  return PEOPLE_TAG_OPEN_CHAR + btoa(bytes.join('')) + PEOPLE_TAG_CLOSE_CHAR;
}

function readJson(encoded: string): unknown {
  try {
    const base64 = encoded.replaceAll('-', '+').replaceAll('_', '/').replace(/[^A-Za-z\d+/]/g, '');
    const bytes = Uint8Array.from(atob(base64), (char) => char.charCodeAt(0));
    return JSON.parse(new TextDecoder().decode(bytes));
  } catch {
    return {};
  }
}

const textOf = (value: unknown) => (typeof value === 'string' ? value : undefined);

/** An empty record for a text that is no tag, null for a tag that holds no record. Anybody can write anything into one. */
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
