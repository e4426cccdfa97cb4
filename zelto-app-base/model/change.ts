import { isEqual } from 'es-toolkit';

/** Lays the changes over the record, absent values too; the same record when they change nothing. */
export function change<Values extends object>(values: Values, changes: Partial<Values>): Values {
  const changed = { ...values, ...changes };
  return isEqual(changed, values) ? values : changed;
}
