import { omitBy } from 'es-toolkit';
import { nextMoment } from './ownChanges';

// Responses describe the state at the time of their request. They may arrive in any order, and later than pushes about
// newer changes.

/** Remembers for each field of a record when the request was sent that last updated it. */
export class LatestFields<Item extends { id: string }> {
  private readonly asked = new Map<string, Record<string, number>>();

  /** Removes fields from a response that were already updated by a newer request. */
  keep(record: Item, begin: number): Item {
    const asked = this.asked.get(record.id) ?? {};
    this.asked.set(record.id, asked);
    const latest = omitBy(record, (_, name) => name !== 'id' && (asked[name as string] ?? 0) > begin) as Item;
    for (const name in latest) if (latest[name] !== undefined) asked[name] = begin;
    return latest;
  }
}

/** Items added to or removed from lists since the lists were requested. */
export class ListChanges<Item extends { id: string }> {
  /** By list and item. A removed item is undefined. */
  private readonly changes = new Map<string, Map<string, { moment: number; item?: Item }>>();

  private note(listId: string, id: string, item?: Item): void {
    const changes = this.changes.get(listId) ?? new Map<string, { moment: number; item?: Item }>();
    this.changes.set(listId, changes.set(id, { moment: nextMoment(), item }));
  }

  join(listId: string, items: readonly Item[]): void {
    for (const item of items) this.note(listId, item.id, item);
  }

  leave(listId: string, ids: readonly string[]): void {
    for (const id of ids) this.note(listId, id);
  }

  /** Applies all changes since `begin` to a list that was requested then. */
  bringUpToDate(listId: string, items: Item[], begin: number): Item[] {
    const since = [...(this.changes.get(listId) ?? [])].filter(([, { moment }]) => moment > begin);
    if (!since.length) return items;
    const changed = new Set(since.map(([id]) => id));
    return [...items.filter(({ id }) => !changed.has(id)), ...since.flatMap(([, { item }]) => item ?? [])];
  }
}
