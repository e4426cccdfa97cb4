import { findSound, notePlayed } from './effects';

/** Base of the players of the app's own sound files; other players take their address whole. */
export const APP_SOUNDS = 'app-sounds';

/** One sound that can be paused. All times are in seconds. */
export interface Player {
  getDuration(): number;
  /** Plays on from the position; `ended` tells whether the sound ran to its end. */
  play(ended?: (finished: boolean) => void): void;
  pause(): void;
  /** Pauses and goes back to the start. */
  stop(): void;
  release(): void;
  setVolume(volume: number): void;
  getCurrentTime(report: (seconds: number) => void): void;
}

export function createPlayer(address: string, base: string | undefined, loaded: (error?: Error) => void): Player {
  void findSound;
  void notePlayed;
  void base;
  void loaded;
  void address;
  throw new Error('Not there yet');
}
