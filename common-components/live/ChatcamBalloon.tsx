import { useSelector } from 'react-redux';
import { useOperation } from 'common-components/registries';
import { selectMessageThreads } from 'zelto-app-base/chat/messages/selectors';
import { mayWatch } from 'zelto-app-base/live/model/presence';
import { selectStream } from 'zelto-app-base/live/selectors';
import { CONVERSATION_TYPE_PM } from 'zelto-app-base/model/domain';
import { CHAT_CAM_STREAM_MODE_CHATCAM } from 'zelto-app-base/model/streams';
import type { RootState } from 'zelto-app-base/store/types';
import { StreamBalloon, type BalloonProps } from './StreamBalloon';

export interface ChatcamBalloonProps extends BalloonProps {
  /** The chat with the owner of the camera, if it is another user. */
  conversationId?: string;
}

/**
 * A small chatcam window on top of all screens. A tap opens the chat with its owner, or asks for access to the camera.
 */
export function ChatcamBalloon({ conversationId, ...props }: ChatcamBalloonProps) {
  const { streamerId, initialPosition } = props;
  const unseenCount = useSelector((state: RootState) =>
    conversationId ? selectMessageThreads(state).get(conversationId)?.unseenCount : 0,
  );
  const stream = useSelector((state: RootState) => (streamerId ? selectStream(state, streamerId) : undefined));
  const openChat = useOperation('openChat');
  const openChatcamBalloon = useOperation('openChatcamBalloon');
  const openChatcamViewerList = useOperation('openChatcamViewerList');
  function open() {
    if (!streamerId) return;
    // the opener asks for the passcode or for access
    if (stream?.alive && !mayWatch(stream)) void openChatcamBalloon({ streamerId, conversationId, initialPosition });
    else void openChat({ conversationId, conversationType: CONVERSATION_TYPE_PM, userIds: [streamerId] });
  }
  return (
    <StreamBalloon
      {...props}
      streamMode={CHAT_CAM_STREAM_MODE_CHATCAM}
      unseenCount={unseenCount ?? 0}
      onOpen={open}
      onPressIndicator={() => openChatcamViewerList({ streamerId })}
    />
  );
}
