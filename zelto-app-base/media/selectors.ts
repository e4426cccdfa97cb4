import type { RootState } from 'zelto-app-base/store/types';

type State = RootState | null | undefined;

export const selectActivePlayerId = (state: State) => state?.mediaState.activePlayerId ?? null;
export const selectMediaMap = (state: State) => state?.mediaState.mediaMap ?? null;
export const selectUploadedMap = (state: State) => state?.mediaState.uploadedMap ?? null;

/** A player's id among those of all screens. */
export const fullPlayerId = (routeKey: string | undefined, playerId: string | undefined) =>
  routeKey && playerId ? `${routeKey}:${playerId}` : playerId;

/** The full id of the one that plays: the small window's while there is one, else the active one's on this screen. */
export function selectPlayingId({ navigationState, mediaState }: RootState): string | undefined {
  const { playInPlayComponentId, playInPlayPlayerId, currentComponentId } = navigationState;
  return playInPlayComponentId
    ? fullPlayerId(playInPlayComponentId, playInPlayPlayerId)
    : fullPlayerId(currentComponentId, mediaState.activePlayerId);
}
