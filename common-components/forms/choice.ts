/** The selection of check boxes: a single boolean, a list of values, or a record of switches. */
export type CheckValue = boolean | readonly string[] | Readonly<Record<string, unknown>>;

interface Check {
  isChecked: boolean;
  /** The selection after a press. */
  next: CheckValue;
}

const isList = (current: CheckValue): current is readonly string[] => Array.isArray(current);

/**
 * Whether the box for `value` is checked, and the selection after a press. Without a `value` the selection is a
 * boolean.
 */
export function readCheck(current: CheckValue | null | undefined, value?: string): Check {
  if (current === undefined || current === null) return { isChecked: false, next: value === undefined ? true : [value] };
  if (typeof current === 'boolean') return { isChecked: current, next: !current };
  if (isList(current)) {
    const rest = current.filter((each) => each !== value);
    const isChecked = rest.length < current.length;
    return { isChecked, next: isChecked || value === undefined ? rest : [...rest, value] };
  }
  const key = value ?? '';
  const isChecked = Object.hasOwn(current, key) && current[key] === true;
  return { isChecked, next: { ...current, [key]: !isChecked } };
}
