import createDOMProps from 'react-native-web/dist/modules/createDOMProps';

const PLAIN = new Set([
  'aria-busy',
  'aria-hidden',
  'aria-label',
  'aria-live',
  'children',
  'ellipsizeMode',
  'numberOfLines',
  'pointerEvents',
  'role',
  'style',
  'testID',
]);
/** Other roles use an element of their own, such as a heading. */
const PLAIN_ROLES: unknown[] = ['img', 'none', 'presentation', 'status'];

/**
 * Returns the properties of a view or text that can be drawn in the simplified way, and undefined for all others. The
 * component library adds hooks for touches, sizes and refs to each component, which take most of a row's time. A
 * component that gets such a property later is mounted again.
 */
export function plainProps<Props extends object>(props: Props): Props | undefined {
  const plain: Partial<Props> = {};
  for (const name in props) {
    const value = props[name];
    if (value === undefined) continue;
    if (name === 'role' ? !PLAIN_ROLES.includes(value) : !PLAIN.has(name)) return undefined;
    plain[name] = value;
  }
  return plain as Props;
}

export const elementProps = createDOMProps as unknown as (element: string, props: object) => Record<string, unknown>;
