/*
 * Checks that `Listeners.emit` goes on after a listener that throws, and skips one removed during
 * the same event.
 */
import { expect, test, vi } from 'vitest';
import { Listeners, type Subscription } from './subscription';

test('calls all other listeners if one fails or removes another one', () => {
  const report = vi.fn();
  vi.stubGlobal('reportError', report);
  const heard: string[] = [];
  const listeners = new Listeners<[string]>();
  let removed: Subscription;
  // Listeners are called in the order they were added, so this one removes the second before its
  // turn.
  listeners.add(() => {
    removed.remove();
    throw new Error('No such room.');
  });
  removed = listeners.add((text) => heard.push(`removed ${text}`));
  listeners.add((text) => heard.push(text));
  listeners.emit('Chào');
  expect(heard).toEqual(['Chào']);
  expect(report).toHaveBeenCalledExactlyOnceWith(new Error('No such room.'));
});
