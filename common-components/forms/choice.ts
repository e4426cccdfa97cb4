/** What check boxes stand for: a yes or no, one of a list, or one of several switches. */
export type CheckValue = boolean | readonly string[] | Readonly<Record<string, unknown>>;

interface Check {
  isChecked: boolean;
  /** What a press makes of the value. */
  next: CheckValue;
}

const isList = (current: CheckValue): current is readonly string[] => Array.isArray(current);

/** How the box for `value` stands in what is chosen. Without a `value` it is a plain yes or no. */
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
