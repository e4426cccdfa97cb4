/** Removes a listener. Calling it does the same as calling `remove`. */
export type Subscription = (() => void) & { remove(): void };

export function subscription(end: () => void): Subscription {
  return Object.assign(() => end(), { remove: end });
}

/** Runs a callback that must not stop the others. An error is reported as in the page's own event listeners. */
export function attempt(run: () => void): void {
  try {
    run();
  } catch (error) {
    reportError(error);
  }
}

/** The listeners of an event. A listener that is removed during an event is no longer called for it. */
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
