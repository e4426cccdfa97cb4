import type { RootState } from 'zelto-app-base/store/types';

type State = RootState | null | undefined;

export const selectActivePlayerId = (state: State) => state?.mediaState.activePlayerId ?? null;
export const selectMediaMap = (state: State) => state?.mediaState.mediaMap ?? null;
export const selectUploadedMap = (state: State) => state?.mediaState.uploadedMap ?? null;

/** Adds the screen's id to a player's id, so that it is unique across all screens. */
export const fullPlayerId = (routeKey: string | undefined, playerId: string | undefined) =>
  routeKey && playerId ? `${routeKey}:${playerId}` : playerId;

/**
 * The full id of the player that is playing: the small window's if open, otherwise the active one on the current
 * screen.
 */
export function selectPlayingId({ navigationState, mediaState }: RootState): string | undefined {
  const { playInPlayComponentId, playInPlayPlayerId, currentComponentId } = navigationState;
  return playInPlayComponentId
    ? fullPlayerId(playInPlayComponentId, playInPlayPlayerId)
    : fullPlayerId(currentComponentId, mediaState.activePlayerId);
}
