// A slice that is added on demand ignores actions until then. So a module that dispatches them must import the module
// that adds it, directly or through others.
import path from 'node:path';
import { moduleOf, readModule, resolveImport } from './modules.mjs';

const IMPORT = /^(?:import|export) (?!type\b)(?:[^;']* from )?'([^']+)';/gm;

const imported = new Map();

/** The modules that a module loads at once. */
function importsOf(module) {
  if (!imported.has(module)) {
    const sources = [...readModule(module).matchAll(IMPORT)].map(([, source]) => resolveImport(module, source));
    imported.set(module, sources.filter(Boolean));
  }
  return imported.get(module);
}

/** The nearest `slices.ts` above a `state.ts`, if it adds it. */
function findAdding(state) {
  for (let folder = path.posix.dirname(state); folder.includes('/'); folder = path.posix.dirname(folder)) {
    const slices = `${folder}/slices`;
    if (readModule(slices) !== undefined) return importsOf(slices).includes(state) ? slices : undefined;
  }
  return undefined;
}

function loads(module, wanted, seen = new Set()) {
  if (module === wanted) return true;
  if (seen.has(module)) return false;
  seen.add(module);
  return importsOf(module).some((next) => loads(next, wanted, seen));
}

const added = {
  create(context) {
    const module = moduleOf(context.filename);
    const isDispatching = /\b(dispatch|update)\(/.test(context.sourceCode.text);
    if (!isDispatching || /\.(test|fixture)$/.test(module)) return {};
    return {
      ImportDeclaration(node) {
        if (node.importKind === 'type' || !node.source.value.endsWith('/state')) return;
        const slices = findAdding(resolveImport(module, node.source.value));
        if (!slices || loads(module, slices)) return;
        context.report({ node, message: `Import ${slices} too, or the slice may miss these actions.` });
      },
    };
  },
};

export default { meta: { name: 'slices' }, rules: { added } };
