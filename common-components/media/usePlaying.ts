import { useSelectorAlways } from 'platform/navigation';
import { fullPlayerId, selectPlayingId } from 'zelto-app-base/media/selectors';
import type { RootState } from 'zelto-app-base/store/types';

export interface PlayerIds {
  /** Of the screen that shows the player. */
  routeKey?: string;
  /** On that screen. */
  playerId?: string;
}

/** Whether this player is the one that plays. One without an id never does. */
export function usePlaying({ routeKey, playerId }: PlayerIds): boolean {
  const id = fullPlayerId(routeKey, playerId);
  return useSelectorAlways((state: RootState) => Boolean(id) && selectPlayingId(state) === id);
}
