/** Ends what a listener was registered for. Calling it and calling `remove` do the same. */
export type Subscription = (() => void) & { remove(): void };

export function subscription(end: () => void): Subscription {
  return Object.assign(() => end(), { remove: end });
}

/** Runs what must not keep the rest from running: its failure is reported, as that of a listener of the page is. */
export function attempt(run: () => void): void {
  try {
    run();
  } catch (error) {
    reportError(error);
  }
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
      if (this.listeners.has(entry)) attempt(() => entry.call(...args));
    }
  }
}
