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
/** Other roles choose an element of their own, such as a heading. */
const PLAIN_ROLES: unknown[] = ['img', 'none', 'presentation', 'status'];

/**
 * What a view or a text that only has to be drawn is given, and nothing for others. The component set has hooks for touches,
 * sizes and references in each of them, which take most of a row's time. What gets such a property only later is drawn anew
 * then.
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
