import type { StreamMode, StreamType } from 'zelto-app-base/model/streams';

export interface LivecamPageProps {
  /** Also the id of the streamer's room and of its messages. */
  streamerId: string;
  streamType: StreamType;
  streamMode: StreamMode;
  /** 1 begins with the room's messages, if they are there by then. */
  initTabIndex?: number;
}

interface LivecamScreen {
  readonly props: Readonly<LivecamPageProps & { componentId: string }>;
}

let current: LivecamScreen | null = null;

/** The full-screen livecam that was opened last, while it is there. */
export const getLivecamScreenInstance = (): LivecamScreen | null => current;

export function enterLivecamScreen(screen: LivecamScreen): void {
  current = screen;
}

/** One that goes late leaves a newer one in its place. */
export function leaveLivecamScreen({ props }: LivecamScreen): void {
  if (current?.props.componentId === props.componentId) current = null;
}
