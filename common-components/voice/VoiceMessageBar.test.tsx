import { act } from 'react';
import { expect, it, vi } from 'vitest';
import { SoundPlayer } from 'common-components/sound/SoundPlayer';
import { newDrawing } from '../../e2e/drawn';
import { VoiceMessageBar } from './VoiceMessageBar';

const { opened } = vi.hoisted(() => ({ opened: [] as { url: string; seconds: number; loaded(error?: Error): void }[] }));

vi.mock('platform/audio', () => ({
  setSoundFolder: () => undefined,
  createPlayer(url: string, _base: string | undefined, loaded: (error?: Error) => void) {
    const audio = { url, seconds: 0, loaded };
    opened.push(audio);
    return {
      getDuration: () => audio.seconds,
      play: () => undefined,
      stop: () => undefined,
      release: () => undefined,
      setVolume: () => undefined,
    };
  },
}));

vi.mock('common-components/icons/iconSets', () => ({ MaterialIcons: ({ name }: { name: string }) => `${name} ` }));

function open(index: number, seconds: number) {
  opened[index]!.seconds = seconds;
  act(() => opened[index]!.loaded());
}

it('tells nothing of the voice that it showed before', () => {
  const { container, draw } = newDrawing();
  const press = () => act(() => (container.firstElementChild as HTMLElement).click());
  draw(<VoiceMessageBar url="a" />);
  press();
  draw(<VoiceMessageBar url="b" />);
  open(0, 65);
  expect(container.textContent).toBe('play-arrow 00:00');
  open(1, 3);
  expect(container.textContent).toBe('play-arrow 00:03');

  press();
  draw(<VoiceMessageBar url="c" playableDuration={3_723_000} />);
  open(2, 3);
  // a bar that is gone doesn't stop its voice
  SoundPlayer.releaseVoice({ url: 'b' });
  expect(opened.map(({ url }) => url)).toEqual(['a', 'b', 'b']);
  expect(container.textContent).toBe('play-arrow 1:02:03');
});
