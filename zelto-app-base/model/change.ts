import { isEqual } from 'es-toolkit';

/** Merges the changes into the record, including undefined values. Returns the same object if nothing changes. */
export function change<Values extends object>(values: Values, changes: Partial<Values>): Values {
  const changed = { ...values, ...changes };
  return isEqual(changed, values) ? values : changed;
}
