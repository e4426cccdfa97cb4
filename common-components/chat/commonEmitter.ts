/*
 * Keeps one set of listeners per key in a map shared by the whole module, created by the first
 * addListener and dropped with the last removal; emitting under a key without listeners does
 * nothing.
 */
import { Listeners, subscription, type Subscription } from 'platform/subscription';

const listenersByKey = new Map<string, Listeners<[data: unknown]>>();

/** Sends events between independent parts of the app under a shared key. */
export const CommonEmitter = {
  addListener(key: string, callback: (data: unknown) => void): Subscription {
    const listeners = listenersByKey.get(key) ?? new Listeners();
    listenersByKey.set(key, listeners);
    const own = listeners.add(callback);
    return subscription(() => {
      own.remove();
      // Comparing the set protects a newer one that has since been registered under the same key.
      if (listeners.size === 0 && listenersByKey.get(key) === listeners) listenersByKey.delete(key);
    });
  },

  emit(key: string, data: unknown): void {
    listenersByKey.get(key)?.emit(data);
  },
};
