import type { StreamMode, StreamType } from 'zelto-app-base/model/streams';

export interface LivecamPageProps {
  /** Also the id of the streamer's room and its conversation. */
  streamerId: string;
  streamType: StreamType;
  streamMode: StreamMode;
  /** 1 opens with the messages of the room, if they are loaded in time. */
  initTabIndex?: number;
}

interface LivecamScreen {
  readonly props: Readonly<LivecamPageProps & { componentId: string }>;
}

let current: LivecamScreen | null = null;

/** The full-screen livecam that is open, if any. */
export const getLivecamScreenInstance = (): LivecamScreen | null => current;

export function enterLivecamScreen(screen: LivecamScreen): void {
  current = screen;
}

/** Ignored if a newer screen has replaced this one. */
export function leaveLivecamScreen({ props }: LivecamScreen): void {
  if (current?.props.componentId === props.componentId) current = null;
}
