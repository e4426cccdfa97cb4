/*
 * Shows a stream full screen with the controls over it, and adds the room's chat as a second page
 * while the user attends the room of a live livecam. The stream and the room come from the store
 * and decide which pages exist; the current page is local state. Going live loads the permissions
 * or enters the room, and the chat page can appear only once the room is marked as attended. The
 * user's page changes go through `turnTo`, whereas a vanishing chat page resets the index
 * directly.
 */
import { useEffect, useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { ChatCamViewer, type EmptyViewerProps } from 'common-components/live/ChatCamViewer';
import { NoPicture } from 'common-components/live/NoPicture';
import { PinnedChatCamStrip } from 'common-components/live/PinnedChatCamStrip';
import { TEXT_WHITE_HINT_DISABLE } from 'common-components/theme/colors';
import { STATUS_BAR_HEIGHT } from 'common-components/theme/dimensions';
import { FILL_FULL, FULL_FLEX, FULL_FLEX_CENTER_ALL } from 'common-components/theme/styles';
import { animateNextLayout } from 'platform/layout';
import { Pager } from 'platform/pager';
import { changeUnseenCount } from 'zelto-app-base/chat/actions';
import { getConversationPermissions } from 'zelto-app-base/chat/conversations/permissions';
import { selectConversations } from 'zelto-app-base/chat/conversations/selectors';
import { ChatView } from 'zelto-app-base/chat/screens/ChatView';
import { isOn } from 'zelto-app-base/live/model/presence';
import { selectChatCamStreamMap } from 'zelto-app-base/live/selectors';
import { enterStreamRoom } from 'zelto-app-base/live/watching/room';
import { CONVERSATION_TYPE_USER_ROOMS, MEDIA_TYPE_CHATCAM } from 'zelto-app-base/model/domain';
import {
  CHAT_CAM_STATUS_ERROR,
  CHAT_CAM_STATUS_STREAMING,
  CHAT_CAM_STREAM_MODE_LIVECAM,
  CHAT_CAM_TYPE_PUBLISHERS,
} from 'zelto-app-base/model/streams';
import type { Dispatch, RootState } from 'zelto-app-base/store/types';
import { LivecamPublisherControls } from './LivecamPublisherControls';
import type { LivecamPageProps } from './livecamScreen';
import { LivecamTopBar, TOP_BAR_HEIGHT } from './LivecamTopBar';
import { LivecamViewerControls } from './LivecamViewerControls';

/**
 * Pages are compared by reference, so these objects must stay single module-level constants. The
 * controls come first in both arrays, so index 0 means the controls whether or not there is a
 * chat.
 */
const CONTROLLER = { key: '_ROUTE_TYPE_CONTROLLER' };
const CHAT_VIEW = { key: '_ROUTE_TYPE_CHAT_VIEW' };
const CONTROLS_ONLY = [CONTROLLER];
const WITH_CHAT = [CONTROLLER, CHAT_VIEW];

/** Explains a missing picture. Errors of the user's own stream are shown beside the retry button instead. */
function Missing(props: EmptyViewerProps) {
  // Without a stream both fields are undefined, so the general explanation is shown.
  const { status, streamType } = props.stream ?? {};
  const isOffAir = streamType === CHAT_CAM_TYPE_PUBLISHERS && status === CHAT_CAM_STATUS_ERROR;
  return isOffAir ? null : <NoPicture {...props} />;
}

function Picture({ id }: { id: string }) {
  return (
    <ChatCamViewer
      id={id}
      autoPlay="always"
      active
      initAudioEnable
      preferStreamMode={CHAT_CAM_STREAM_MODE_LIVECAM}
      activityIndicatorColor={TEXT_WHITE_HINT_DISABLE}
      EmptyComponent={Missing}
      style={FILL_FULL}
    />
  );
}

/** A guest whose camera is pinned as the main one in the streamer's room. */
function selectGuestId(state: RootState, { streamerId, streamType }: LivecamPageProps): string | undefined {
  const streams = selectChatCamStreamMap(state);
  const isOwn = streamType === CHAT_CAM_TYPE_PUBLISHERS;
  // In the user's own room no guest is shown until their stream has the status streaming. Viewers
  // aren't held back by this.
  if (isOwn && streams.get(streamerId)?.status !== CHAT_CAM_STATUS_STREAMING) return undefined;
  const pins = selectConversations(state)?.get(streamerId)?.attachments;
  // The main pin has no `order`, or 0; a pin with order 1 is skipped. So is one whose camera isn't
  // alive, and the search goes on to the next pin.
  const pin = pins?.find(
    ({ type, order, streamerId: id }) => type === MEDIA_TYPE_CHATCAM && !order && id && streams.get(id)?.alive,
  );
  // The streamer's picture is already drawn as the base, so a pin of the streamer must not add a
  // second one.
  return pin?.streamerId === streamerId ? undefined : pin?.streamerId;
}

interface LivecamViewProps extends LivecamPageProps {
  /** Id of the screen. */
  componentId: string;
  /** Whether the screen is in front. */
  active: boolean;
}

/** The video with the controls on top. The user can swipe to the messages of the streamer's room. */
export function LivecamView(props: LivecamViewProps) {
  const { streamerId, streamMode, initTabIndex = 0, componentId, active } = props;
  const dispatch = useDispatch<Dispatch>();
  const stream = useSelector((state: RootState) => selectChatCamStreamMap(state).get(streamerId));
  const room = useSelector((state: RootState) => selectConversations(state)?.get(streamerId));
  const guestId = useSelector((state: RootState) => selectGuestId(state, props));
  const [index, setIndex] = useState(initTabIndex);

  const isLive = isOn(stream);
  const isOwn = stream?.streamType === CHAT_CAM_TYPE_PUBLISHERS;
  // Runs again each time the stream comes back on air, so a viewer enters the room anew after an
  // interruption.
  useEffect(() => {
    if (!isLive) return;
    // viewers load their permissions when they enter the room
    void dispatch(isOwn ? getConversationPermissions({ conversationId: streamerId }) : enterStreamRoom(streamerId));
  }, [isLive, isOwn, streamerId, dispatch]);
  // While the room isn't loaded, `attending` is undefined and counts as not attending.
  const hasChat = isLive && streamMode === CHAT_CAM_STREAM_MODE_LIVECAM && room?.attending === true;
  // If the chat disappears while the index is 1, the index drops to 0 and stays there when the
  // chat returns. The same happens to an `initTabIndex` of 1 if there is no chat at first. This
  // doesn't go through `turnTo`, so the unseen count is kept.
  const pages = hasChat ? WITH_CHAT : CONTROLS_ONLY;
  // don't open the chat again by itself, so that its messages stay unread until the user opens it
  if (index >= pages.length) setIndex(pages.length - 1);

  // Serves swipes, the message button and the top bar. The target is clamped: asking for the chat
  // while there is none gives min(1, 0) = 0, which is the current page, so nothing happens.
  // Messages are marked as read on the way back from the chat to page 0, not when the chat opens.
  function turnTo(target: number) {
    const next = Math.min(target, pages.length - 1);
    if (next === index) return;
    setIndex(next);
    if (next === 0) dispatch(changeUnseenCount({ conversationId: streamerId, unseenCount: 0 }));
    animateNextLayout();
  }
  const openChat = () => turnTo(WITH_CHAT.indexOf(CHAT_VIEW));

  // There are no pages to turn yet, hence the empty `onStop`. The top bar is drawn all the same,
  // so the user can leave while waiting.
  if (!stream) {
    return (
      <View style={FULL_FLEX_CENTER_ALL}>
        <ActivityIndicator color="white" />
        <LivecamTopBar {...props} onStop={() => undefined} />
      </View>
    );
  }
  const controls = { streamerId, streamMode, onMessageButtonPress: openChat };
  const controller = isOwn ? <LivecamPublisherControls {...controls} /> : <LivecamViewerControls {...controls} />;
  const isChatOpen = pages[index] === CHAT_VIEW;
  const chat = (
    <ChatView
      conversationId={streamerId}
      conversationType={room?.conversationType ?? CONVERSATION_TYPE_USER_ROOMS}
      transparentMode
      livecamIndicatorHidden
      active={active && isChatOpen}
      // matches no screen, so everything here counts as hidden
      routeKey={isChatOpen ? componentId : `${componentId}-chatcam`}
    />
  );
  // Later siblings lie on top: the streamer, the guest, the controls and finally the bar. The
  // `key` gives a new guest a fresh viewer instead of reusing that of the previous one.
  return (
    <View style={FULL_FLEX}>
      <Picture id={streamerId} />
      {/* keeps playing the sound of the streamer; a stream that isn't shown anywhere would end */}
      {guestId ? <Picture key={guestId} id={guestId} /> : null}
      <View style={[FULL_FLEX, styles.over]}>
        <View style={styles.topBar} />
        <PinnedChatCamStrip
          id={streamerId}
          viewerRatio={0.75}
          active={active}
          style={isChatOpen ? styles.lowStrip : styles.highStrip}
        />
        {hasChat ? (
          <Pager
            pages="all"
            routes={pages}
            index={index}
            onIndexChange={turnTo}
            renderPage={(route) => (route === CHAT_VIEW ? chat : controller)}
            style={FULL_FLEX}
          />
        ) : (
          controller
        )}
      </View>
      <LivecamTopBar {...props} onStop={() => turnTo(0)} />
    </View>
  );
}

/** Height of the viewers' pictures below the bar. */
const FACES_HEIGHT = 20;

/**
 * The `topBar` spacer keeps the strip clear of the bar. Opening the chat shrinks the strip from
 * 25% to about 14.3% of the height, which leaves more room for the messages.
 */
const styles = StyleSheet.create({
  // lets touches through to a button below, which replaces a missing picture
  over: { pointerEvents: 'box-none' },
  topBar: { height: STATUS_BAR_HEIGHT + TOP_BAR_HEIGHT + FACES_HEIGHT },
  highStrip: { height: '25%' },
  lowStrip: { height: `${100 / 7}%` },
});
