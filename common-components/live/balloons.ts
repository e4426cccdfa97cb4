/** A live camera in a small window on top of all screens. */
export interface Balloon {
  readonly componentId: string;
  /** Does the same as the close button. */
  dismiss(): void;
}

/** The visible balloons of one kind, by streamer. */
export class Balloons {
  private readonly balloons = new Map<string, Balloon>();

  readonly get = (streamerId?: string | null): Balloon | undefined =>
    streamerId ? this.balloons.get(streamerId) : undefined;

  /** Undefined if there are none. */
  readonly getComponentIds = (): string[] | undefined =>
    this.balloons.size ? Array.from(this.balloons.values(), ({ componentId }) => componentId) : undefined;

  /** Returns a function that removes the balloon. It does nothing if a newer balloon has replaced this one. */
  add(streamerId: string, balloon: Balloon): () => void {
    this.balloons.set(streamerId, balloon);
    return () => {
      if (this.balloons.get(streamerId) === balloon) this.balloons.delete(streamerId);
    };
  }
}

export const chatcamBalloons = new Balloons();

export const getChatcamBalloonInstance = chatcamBalloons.get;
export const getAllChatCamOverlayComponentIds = chatcamBalloons.getComponentIds;

/** Separate from the balloons of chatcams. */
export const livecamBalloons = new Balloons();

export const getChatCamOverlayInstance = livecamBalloons.get;
