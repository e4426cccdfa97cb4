import { Map } from 'immutable';

const isId = (value: unknown): value is string => typeof value === 'string' && value !== '';

/** Whether it can be told from others of its kind. */
export const isIdentified = (record: unknown): record is { id: string } =>
  isId((record as { id?: unknown } | null | undefined)?.id);

/** Records by their ids, as storage held them. Older versions also took in some that had none. */
export const restoreRecords = <Item extends { id: string }>(stored: Record<string, Item> | Item[] = []): Map<string, Item> =>
  Map<string, Item>(Object.values(stored).filter(isIdentified).map((record) => [record.id, record]));

/** The same for the ids alone. */
export const restoreIds = (stored: readonly string[] = []): string[] => stored.filter(isId);
