// Reads our own modules for the rules that must know more than one file.
import { existsSync, readFileSync } from 'node:fs';
import path from 'node:path';

const root = path.resolve(import.meta.dirname, '../..');

/** Path from the project's root, without extension. */
export const moduleOf = (file) =>
  path
    .relative(root, file)
    .split(path.sep)
    .join('/')
    .replace(/\.tsx?$/, '');

/** The module that an import names. Undefined for packages. */
export function resolveImport(module, source) {
  const target = source.startsWith('.') ? path.posix.join(path.posix.dirname(module), source) : source;
  return readModule(target) === undefined ? undefined : target;
}

const texts = new Map();

/** The code of a module, or undefined if there is none. */
export function readModule(module) {
  if (!texts.has(module)) {
    const file = [`${module}.ts`, `${module}.tsx`].map((name) => path.join(root, name)).find(existsSync);
    texts.set(module, file && readFileSync(file, 'utf8'));
  }
  return texts.get(module);
}
