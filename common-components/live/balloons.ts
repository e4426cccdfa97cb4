/** A live camera in a small window on top of all screens. */
export interface Balloon {
  readonly componentId: string;
  /** Index of its first place on screen. */
  readonly firstPlace: number;
  /** Does the same as the close button. */
  dismiss(): void;
}

const balloons = new Map<string, Balloon>();

/** The balloon that shows the streamer. There is at most one. */
export const getBalloon = (streamerId?: string | null) => balloons.get(streamerId ?? '');

export const listBalloons = () => [...balloons.values()];

/** Returns a function that removes the balloon. It does nothing if a newer balloon has replaced this one. */
export function addBalloon(streamerId: string, balloon: Balloon): () => void {
  balloons.set(streamerId, balloon);
  return () => {
    if (balloons.get(streamerId) === balloon) balloons.delete(streamerId);
  };
}
