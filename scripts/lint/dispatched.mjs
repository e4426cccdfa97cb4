// Openers and operations do nothing until they are dispatched. The type checker doesn't report a missing dispatch, so
// this rule does.
import path from 'node:path';

/** Modules that export nothing else. The two exceptions hold options of screens and sheets. */
const MODULES = /^(\.|zelto-app-base).*\/(openers|operations|(?<!(alerts|navigation)\/)options)$/;

/** Parts of an expression that pass its value on. */
const PASSING = new Set(['AwaitExpression', 'ConditionalExpression', 'LogicalExpression', 'TSAsExpression']);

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

/** Whether a call's result goes to another function, or is returned by one that says what it returns. */
function isUsed(call) {
  const result = findResult(call);
  const { parent } = result;
  if (parent.type === 'CallExpression') return parent.arguments.includes(result);
  if (parent.type === 'ReturnStatement') return Boolean(findFunction(parent).returnType);
  return parent.type === 'ArrowFunctionExpression' && parent.parent.type === 'VariableDeclarator';
}

/** Whether the function itself is passed as an event handler or callback, which ignores the result. */
const isHandler = (name) => ['CallExpression', 'JSXExpressionContainer'].includes(findResult(name).parent.type);

const dispatched = {
  create(context) {
    if (/\.(test|fixture)\.tsx?$/.test(path.basename(context.filename))) return {};
    const names = new Set();
    return {
      ImportDeclaration({ source, specifiers }) {
        if (!MODULES.test(source.value)) return;
        for (const { local } of specifiers) names.add(local.name);
      },
      Identifier(node) {
        const { name, parent } = node;
        if (!names.has(name)) return;
        const isSlip = parent.type === 'CallExpression' && parent.callee === node ? !isUsed(parent) : isHandler(node);
        if (isSlip) context.report({ node, message: `${name} does nothing until it is dispatched.` });
      },
    };
  },
};

export default { meta: { name: 'thunks' }, rules: { dispatched } };
