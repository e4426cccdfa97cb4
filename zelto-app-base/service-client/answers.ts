import { omitBy } from 'es-toolkit';
import { nextMoment } from './ownChanges';

// Answers tell how things were when their calls went out, and may overtake each other and the news of pushes.

/** Knows of each field of a record when the call went out that told it last. */
export class LatestFields<Item extends { id: string }> {
  private readonly asked = new Map<string, Record<string, number>>();

  /** Leaves out of an answer what was asked for again since `begin` and is known already. */
  keep(record: Item, begin: number): Item {
    const asked = this.asked.get(record.id) ?? {};
    this.asked.set(record.id, asked);
    const latest = omitBy(record, (_, name) => name !== 'id' && (asked[name as string] ?? 0) > begin) as Item;
    for (const name in latest) if (latest[name] !== undefined) asked[name] = begin;
    return latest;
  }
}

/** What has joined lists and left them since they were asked for. */
export class ListChanges<Item extends { id: string }> {
  /** By list and item; without the item once it has left. */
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

  /** A list that was asked for at `begin`, as it is now. */
  bringUpToDate(listId: string, items: Item[], begin: number): Item[] {
    const since = [...(this.changes.get(listId) ?? [])].filter(([, { moment }]) => moment > begin);
    if (!since.length) return items;
    const changed = new Set(since.map(([id]) => id));
    return [...items.filter(({ id }) => !changed.has(id)), ...since.flatMap(([, { item }]) => item ?? [])];
  }
}
