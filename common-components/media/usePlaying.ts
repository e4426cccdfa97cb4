import { useSelectorAlways } from 'platform/navigation';
import { fullPlayerId, selectPlayingId } from 'zelto-app-base/media/selectors';
import type { RootState } from 'zelto-app-base/store/types';

export interface PlayerIds {
  /** Id of the screen with the player. */
  routeKey?: string;
  /** Id of the player on that screen. */
  playerId?: string;
}

/** Whether this player is active. Always false without an id. */
export function usePlaying({ routeKey, playerId }: PlayerIds): boolean {
  const id = fullPlayerId(routeKey, playerId);
  return useSelectorAlways((state: RootState) => Boolean(id) && selectPlayingId(state) === id);
}
