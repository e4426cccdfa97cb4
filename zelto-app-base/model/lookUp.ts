/**
 * Returns the value of a key that comes from the service, another device or storage. Ignores inherited properties such
 * as "constructor".
 */
export function lookUp<Value>(table: Readonly<Partial<Record<string, Value>>>, key: unknown): Value | undefined {
  return typeof key === 'string' && Object.hasOwn(table, key) ? table[key] : undefined;
}
