/**
 * What a table holds under a key that comes from elsewhere: the service, another device or storage. Such a key may name
 * what every object inherits, "constructor" for one.
 */
export function lookUp<Value>(table: Readonly<Partial<Record<string, Value>>>, key: unknown): Value | undefined {
  return typeof key === 'string' && Object.hasOwn(table, key) ? table[key] : undefined;
}
