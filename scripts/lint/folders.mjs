// The import rules for the folders, as a plugin for the linter. `import type` is always allowed.
import path from 'node:path';

const root = path.resolve(import.meta.dirname, '../..');
const CLIENT_FOLDERS = ['app', 'common-components', 'native', 'platform', 'zelto-app-base'];
const OWN_FOLDERS = [...CLIENT_FOLDERS, 'bench', 'e2e', 'scripts', 'service'];

/** Pure files use no timers and no network. Both component folders can import them. */
const isPure = (file) =>
  /^zelto-app-base\/(strings|(.+\/)?model)\//.test(file) || /^zelto-app-base\/.*\/(state|selectors)(\.ts)?$/.test(file);

/**
 * Each rule contains the files to which it applies, the imports that they can have from our own folders, and the error
 * message.
 */
const RULES = [
  {
    binds: (file) => file.startsWith('platform/'),
    allows: (target) => /^(platform|native)\//.test(target),
    message: 'platform/ imports nothing of ours but native/.',
  },
  {
    binds: (file) => file.startsWith('native/'),
    allows: (target) => target.startsWith('native/'),
    message: 'native/ holds interfaces only.',
  },
  {
    binds: isPure,
    allows: (target) => isPure(target) || target === 'platform/device' || target === 'platform/clock',
    message: 'Pure files import pure files only, and of the platform only device and clock.',
  },
  {
    binds: (file) => file.startsWith('common-components/'),
    allows: (target) => /^(common-components|platform)\//.test(target) || isPure(target),
    message: 'common-components/ reaches operations, service calls and screens through its registries.',
  },
  {
    binds: (file) => file.startsWith('zelto-app-base/'),
    allows: (target) => /^(zelto-app-base|common-components|platform|native)\//.test(target),
    message: 'Nothing imports app/, and the client never imports the local service.',
  },
];

/** The parts of the component library that screens can import directly. All others are available through platform/. */
const COMPONENT_SET = new Set([
  'ActivityIndicator',
  'Animated',
  'PanResponder',
  'SafeAreaView',
  'StyleSheet',
  'Text',
  'TextInput',
  'View',
]);

const projectPath = (file) => path.relative(root, file).split(path.sep).join('/');

/** Path of the imported file from the project's root, without extension. Undefined for packages. */
function ownTarget(file, source) {
  if (source.startsWith('.')) return path.posix.join(path.posix.dirname(file), source).replace(/\.[jt]sx?$/, '');
  return OWN_FOLDERS.includes(source.split('/')[0]) ? source.replace(/\.[jt]sx?$/, '') : undefined;
}

const imports = {
  create(context) {
    const file = projectPath(context.filename);
    if (/\.(test|fixture)\.tsx?$/.test(file)) return {};
    const rules = RULES.filter((rule) => rule.binds(file));
    const isClient = CLIENT_FOLDERS.includes(file.split('/')[0]);

    function check(node, source, names) {
      if (typeof source !== 'string') return;
      const target = ownTarget(file, source.replace(/\?.*$/, ''));
      if (target) {
        const broken = rules.find((rule) => !rule.allows(target));
        if (broken) context.report({ node, message: broken.message });
      } else if (isClient && !file.startsWith('platform/') && /^react-native(-web)?(\/|$)/.test(source)) {
        const other = names.filter((name) => !COMPONENT_SET.has(name));
        if (other.length) context.report({ node, message: `Take ${other.join(', ')} from platform/.` });
      }
    }

    const valueNames = (specifiers) =>
      specifiers
        .filter((specifier) => specifier.importKind !== 'type' && specifier.exportKind !== 'type')
        .map((specifier) => specifier.imported?.name ?? specifier.local?.name ?? '*');

    return {
      ImportDeclaration(node) {
        const names = valueNames(node.specifiers);
        if (node.importKind !== 'type' && (names.length || !node.specifiers.length)) check(node, node.source.value, names);
      },
      ExportNamedDeclaration(node) {
        if (node.source && node.exportKind !== 'type') check(node, node.source.value, valueNames(node.specifiers));
      },
      ExportAllDeclaration(node) {
        if (node.exportKind !== 'type') check(node, node.source.value, ['*']);
      },
      ImportExpression(node) {
        check(node, node.source.value, ['*']);
      },
    };
  },
};

export default { meta: { name: 'folders' }, rules: { imports } };
