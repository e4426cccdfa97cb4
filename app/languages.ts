/*
 * Rewrites the string tables during a build, by cutting and inserting source text at positions
 * taken from the syntax tree. A table can be loaded in two ways: plainly, it keeps only the
 * languages chosen for the tables, and with the query ?english it shrinks to its bare English
 * texts. When English is separate, the English module is replaced by exports of all tables with
 * that query.
 */
import { readdirSync } from 'node:fs';
import path from 'node:path';
import type { Plugin } from 'vite';
import type { BuildSettings } from './buildSettings';

const STRINGS = path.join(import.meta.dirname, '../zelto-app-base/strings');
const TABLES = path.join(STRINGS, 'tables');
const ENGLISH = path.join(STRINGS, 'english.ts');
const LANGUAGES = ['vi', 'en', 'km'];

interface Place {
  start: number;
  end: number;
}

interface Change extends Place {
  text: string;
}

interface SyntaxNode extends Place {
  type: string;
}

/** A text in its languages, such as `{ vi: 'Đóng', en: 'Close' }`, or a group of texts. */
interface ObjectNode extends SyntaxNode {
  properties: (Place & { key: { name: string }; value: Place })[];
}

interface CallNode extends SyntaxNode {
  callee: { name?: string };
  arguments: Place[];
}

/**
 * Searches the whole tree, arrays included, and also looks inside nodes that match, so nested
 * objects are found too.
 */
function findNodes<Found extends SyntaxNode>(type: string, node: object): Found[] {
  const below = Object.values(node).filter((value) => typeof value === 'object' && value !== null);
  const own = 'type' in node && node.type === type ? [node as Found] : [];
  return [...own, ...below.flatMap((value) => findNodes<Found>(type, value))];
}

function applyChanges(code: string, changes: Change[]): string {
  // Later changes are applied first, since each one can shift the text after it, and the positions
  // of earlier ones must stay valid. The changes must not overlap.
  const fromTheEnd = changes.toSorted((one, other) => other.start - one.start);
  return fromTheEnd.reduce((changed, { start, end, text }) => changed.slice(0, start) + text + changed.slice(end), code);
}

/** Rewrites the source of a table. */
function rewriteTable(code: string, tree: object, name: string, languages: string[]): string {
  const { table, texts } = findTable(tree);
  const changes = texts.map(({ start, end, properties }) => {
    const kept = properties.filter(({ key }) => languages.includes(key.name));
    return { start, end, text: `{${kept.map((property) => code.slice(property.start, property.end)).join()}}` };
  });
  // Position of the call's closing bracket, so the name becomes the last argument: 'chat' for a
  // table in chat.ts.
  const end = table.end - 1;
  return applyChanges(code, [...changes, { start: end, end, text: `, '${name}'` }]);
}

/** Replaces a table by its English texts alone: `{ close: 'Close' }`. */
function extractEnglish(code: string, tree: object): string {
  const { table, texts } = findTable(tree);
  const rows = table.arguments[1]!;
  const changes = texts.map(({ start, end, properties }) => {
    const { value } = properties.find(({ key }) => key.name === 'en')!;
    return { start, end, text: code.slice(value.start, value.end) };
  });
  // The last two changes cut away the call around its second argument, so only the object with the
  // rows remains.
  return applyChanges(code, [
    ...changes,
    { start: table.start, end: rows.start, text: '' },
    { start: rows.end, end: table.end, text: '' },
  ]);
}

function findTable(tree: object) {
  const table = findNodes<CallNode>('CallExpression', tree).find(({ callee }) => callee.name === 'stringTable')!;
  const objects = findNodes<ObjectNode>('ObjectExpression', tree);
  // An object with a vi key counts as a text. Groups have none, so they keep their shape.
  return { table, texts: objects.filter(({ properties }) => properties.some(({ key }) => key.name === 'vi')) };
}

/**
 * Removes texts in languages that the build doesn't support. If Vietnamese is the first language, the English texts
 * become a script of their own, which is loaded when English is chosen.
 */
export function separateLanguages({ PRIMARY_LANGUAGE_CODE, OTHER_LANGUAGE_CODES }: BuildSettings): Plugin {
  const primary = PRIMARY_LANGUAGE_CODE || 'vi';
  // An empty setting means all of LANGUAGES. The primary language may then be listed twice, which
  // does no harm, as the list is only searched.
  const others = OTHER_LANGUAGE_CODES ? OTHER_LANGUAGE_CODES.split(',').map((code) => code.trim()) : LANGUAGES;
  const isEnglishSeparate = primary === 'vi' && others.includes('en');
  // With vi first and en, km as the others, the tables keep vi and km. With en first and vi
  // second, both stay in the tables.
  const inTables = [primary, ...others].filter((code) => !isEnglishSeparate || code !== 'en');

  return {
    name: 'separate-languages',
    apply: 'build',
    transform(code, id) {
      const [file = '', part] = id.split('?');
      if (file === ENGLISH && isEnglishSeparate) {
        const tables = readdirSync(TABLES).map((table) => `export * from './tables/${table}?english';`);
        return { code: tables.join('\n'), map: null };
      }
      if (path.dirname(file) !== TABLES) return undefined;
      const tree = this.parse(code);
      const isEnglish = part === 'english';
      const name = path.basename(file, '.ts');
      return { code: isEnglish ? extractEnglish(code, tree) : rewriteTable(code, tree, name, inTables), map: null };
    },
  };
}
