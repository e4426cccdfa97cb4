type Groups = Record<string, object | undefined>;

/** Gives each entry a field of its own, named "group/entry", so that pages don't overwrite each other's entries. */
export const toEntries = (groups: Groups): Record<string, unknown> =>
  Object.fromEntries(
    Object.entries(groups).flatMap(([group, entries = {}]) =>
      Object.entries(entries).map(([name, entry]) => [`${group}/${name}`, entry]),
    ),
  );

/** The reverse of `toEntries`. */
export function fromEntries<Entry>(fields: object): Partial<Record<string, Record<string, Entry>>> {
  const groups: Record<string, Record<string, Entry>> = {};
  for (const [field, entry] of Object.entries(fields)) {
    const end = field.indexOf('/');
    if (end > 0) (groups[field.slice(0, end)] ??= {})[field.slice(end + 1)] = entry as Entry;
  }
  return groups;
}
