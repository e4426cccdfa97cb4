import { Map } from 'immutable';

const isId = (value: unknown): value is string => typeof value === 'string' && value !== '';

/** Whether the record has a valid id. */
export const isIdentified = (record: unknown): record is { id: string } =>
  isId((record as { id?: unknown } | null | undefined)?.id);

/** Restores stored records by id. Skips records without a valid id. */
export const restoreRecords = <Item extends { id: string }>(stored: Record<string, Item> | Item[] = []): Map<string, Item> =>
  Map<string, Item>(
    Object.values(stored)
      .filter(isIdentified)
      .map((record) => [record.id, record]),
  );

/** Returns the valid ids of a list that was stored or received. */
export const keepIds = (ids: readonly string[] | null | undefined): string[] => ids?.filter(isId) ?? [];
