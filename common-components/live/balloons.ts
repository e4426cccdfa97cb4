/** A live camera in a small window above all screens. */
export interface Balloon {
  readonly componentId: string;
  /** The same as pressing its close button. */
  dismiss(): void;
}

/** The balloons of one kind that are on screen, by whose camera they show. */
export class Balloons {
  private readonly balloons = new Map<string, Balloon>();

  readonly get = (streamerId?: string | null): Balloon | undefined =>
    streamerId ? this.balloons.get(streamerId) : undefined;

  /** Nothing while there is none. */
  readonly getComponentIds = (): string[] | undefined =>
    this.balloons.size ? Array.from(this.balloons.values(), ({ componentId }) => componentId) : undefined;

  /** Gives back how to take it out again. One that goes late leaves a newer one in its place. */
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

/** Those of livecams are apart: each kind finds its own only. */
export const livecamBalloons = new Balloons();

export const getChatCamOverlayInstance = livecamBalloons.get;
