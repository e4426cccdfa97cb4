// Operations and openers do nothing until they are dispatched. The type checker doesn't report a missing dispatch, so
// this rule does. It looks for functions that declare one of the types below as their result.
import { moduleOf, readModule, resolveImport } from './modules.mjs';

const TYPES = new Set(['Opener', 'Operation', 'ThunkAction']);
const DECLARATION = /^(?:export )?(?:function|const) (\w+)\b(?:(?!\n\w)[^])*?\): (\w+)(?:<.*)? (?:\{|=>)/gm;

/** Modules that export nothing else, also without declaring it. The two exceptions hold options of screens and sheets. */
const MODULES = /^zelto-app-base\/.*\/(openers|operations|(?<!(alerts|navigation)\/)options)$/;

/** Parts of an expression that pass its value on. */
const PASSING = new Set(['AwaitExpression', 'ConditionalExpression', 'LogicalExpression', 'TSAsExpression']);

const findDeclared = (code) => [...code.matchAll(DECLARATION)].filter(([, , type]) => TYPES.has(type)).map(([, name]) => name);

const declared = new Map();

function declares(module, name) {
  if (!declared.has(module)) declared.set(module, new Set(findDeclared(readModule(module))));
  return declared.get(module).has(name);
}

function findResult(node) {
  let result = node;
  while (PASSING.has(result.parent.type) && result.parent.test !== result) result = result.parent;
  return result;
}

function findFunction(node) {
  let outer = node.parent;
  while (!/Function/.test(outer.type)) outer = outer.parent;
  return outer;
}

/** Whether a call's result is stored, goes to another function, or is returned by one that says what it returns. */
function isUsed(call) {
  const result = findResult(call);
  const { parent } = result;
  if (parent.type === 'CallExpression') return parent.arguments.includes(result);
  if (parent.type === 'VariableDeclarator') return true;
  if (parent.type === 'ReturnStatement') return Boolean(findFunction(parent).returnType);
  return parent.type === 'ArrowFunctionExpression' && parent.parent.type === 'VariableDeclarator';
}

/** Whether the name stands for something inside a function here, not for the thunk. */
function isLocal(scope, name) {
  if (scope.type === 'module') return false;
  return scope.set.has(name) || isLocal(scope.upper, name);
}

/** Whether the function itself is passed as an event handler or callback, which ignores the result. */
const isHandler = (name) => ['CallExpression', 'JSXExpressionContainer'].includes(findResult(name).parent.type);

const dispatched = {
  create(context) {
    const { filename, sourceCode } = context;
    if (/\.(test|fixture)\.tsx?$/.test(filename)) return {};
    const names = new Set(findDeclared(sourceCode.text));
    return {
      ImportDeclaration({ source, specifiers }) {
        const module = resolveImport(moduleOf(filename), source.value);
        if (!module) return;
        for (const { local } of specifiers) {
          if (MODULES.test(module) || declares(module, local.name)) names.add(local.name);
        }
      },
      Identifier(node) {
        const { name, parent } = node;
        if (!names.has(name) || isLocal(sourceCode.getScope(node), name)) return;
        const isSlip = parent.type === 'CallExpression' && parent.callee === node ? !isUsed(parent) : isHandler(node);
        if (isSlip) context.report({ node, message: `${name} does nothing until it is dispatched.` });
      },
    };
  },
};

export default { meta: { name: 'thunks' }, rules: { dispatched } };
