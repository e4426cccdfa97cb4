import { useSelector } from 'react-redux';
import { useOperation } from 'common-components/registries';
import { selectMessageThreads } from 'zelto-app-base/chat/messages/selectors';
import { CHAT_CAM_STREAM_MODE_LIVECAM, type StreamMode } from 'zelto-app-base/model/streams';
import type { RootState } from 'zelto-app-base/store/types';
import { StreamBalloon, type BalloonProps } from './StreamBalloon';

export interface LivecamBalloonProps extends BalloonProps {
  streamMode?: StreamMode;
}

/** A small livecam window on top of all screens. A tap opens another user's livecam in full screen. */
export function LivecamBalloon(props: LivecamBalloonProps) {
  const { streamerId, streamMode } = props;
  // the room of a livecam has the id of its streamer
  const roomId = streamMode === CHAT_CAM_STREAM_MODE_LIVECAM ? streamerId : undefined;
  const unseenCount = useSelector((state: RootState) => (roomId ? selectMessageThreads(state).get(roomId)?.unseenCount : 0));
  const openChatCamPlayer = useOperation('openChatCamPlayer');
  return <StreamBalloon {...props} unseenCount={unseenCount ?? 0} onOpen={() => openChatCamPlayer({ streamerId })} />;
}
