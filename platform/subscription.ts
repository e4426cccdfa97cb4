/** Ends what a listener was registered for. Calling it and calling `remove` do the same. */
export type Subscription = (() => void) & { remove(): void };

export function subscription(end: () => void): Subscription {
  return Object.assign(() => end(), { remove: end });
}

/** The listeners of one event. One that is removed while the event is being delivered is no longer called. */
export class Listeners<Arguments extends unknown[]> {
  private readonly listeners = new Set<{ call(...args: Arguments): void }>();

  get size(): number {
    return this.listeners.size;
  }

  add(listener: (...args: Arguments) => void): Subscription {
    const entry = { call: listener };
    this.listeners.add(entry);
    return subscription(() => this.listeners.delete(entry));
  }

  emit(...args: Arguments): void {
    for (const entry of Array.from(this.listeners)) {
      if (this.listeners.has(entry)) entry.call(...args);
    }
  }
}
