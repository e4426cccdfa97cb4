/*
 * Checks that the attachment gets the file's length if it loads, and the recorder's length if
 * loading fails or never ends.
 */
import { createPlayer, type Player } from 'platform/audio';
import { expect, it, vi } from 'vitest';
import { toVoiceNote } from './voiceNote';

vi.mock('platform/audio', () => ({ createPlayer: vi.fn() }));

it.each<[string, (loaded: (error?: Error) => void) => void, number]>([
  ['can be read', (loaded) => loaded(), 3200],
  ['can’t be read', (loaded) => loaded(new Error('There is no such format')), 3000],
  ['stays unknown', () => undefined, 3000],
])('sends a recording whose length %s', async (_, answer, playableDuration) => {
  vi.useFakeTimers();
  vi.mocked(createPlayer).mockImplementation((_address, _base, loaded) => {
    // Answers only after `createPlayer` has returned, since the callback uses the returned player.
    queueMicrotask(() => answer(loaded));
    // The player counts in seconds: 3.2 becomes 3200 ms, unlike the recorded 3000.
    return { getDuration: () => 3.2, release: () => undefined } as Player;
  });
  const note = toVoiceNote({ url: 'file:///recordings/1.aac', duration: 3000 });
  // Reaches the time limit that ends the third case.
  await vi.advanceTimersByTimeAsync(2000);
  expect(await note).toMatchObject({ type: 'audio', url: 'file:///recordings/1.aac', playableDuration });
  vi.useRealTimers();
});
