import { attempt } from 'platform/subscription';

type Listener<Change> = (change: Change) => void;

/** Listeners for one kind of event. Removing a listener removes all its registrations. */
export function createAudience<Change>(ownEvent: string) {
  const listeners = new Set<Listener<Change>>();
  return {
    tell: (change: Change) => listeners.forEach((listener) => attempt(() => listener(change))),
    add(event: string, listener: Listener<Change>): () => void {
      if (event !== ownEvent) return () => undefined;
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
  };
}
