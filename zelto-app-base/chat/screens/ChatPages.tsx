/*
 * Shows one conversation as pages in a pager: rooms get a member page before the messages, other
 * conversations get the messages alone. A single index decides which page is in front, and swipes,
 * title presses and the swipe guide all change it through the same setter. The index also decides
 * whether the message view counts as active, so a chat behind the member list behaves like a
 * hidden screen. Once useConversationEnd gives a reason, a notice replaces the pager and
 * everything around it.
 */
import { useEffect, useState, type Ref } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { CommonEmitter } from 'common-components/chat/commonEmitter';
import { RoomMemberList } from 'common-components/chat/members/RoomMemberList';
import { ChatCamViewer } from 'common-components/live/ChatCamViewer';
import { PinnedChatcamList } from 'common-components/live/PinnedChatcamList';
import { PermissionBanner } from 'common-components/permissions/PermissionBanner';
import { WHITE_90 } from 'common-components/theme/colors';
import { BORDER_RADIUS_LARGE, MARGIN_H, MARGIN_V } from 'common-components/theme/dimensions';
import { FILL_FULL, FLATTEN_STYLES, FULL_FLEX } from 'common-components/theme/styles';
import { GestureTutorialOverlay } from 'common-components/tutorials/GestureTutorialOverlay';
import { useAnyKeyboard } from 'platform/keyboard';
import { Pager } from 'platform/pager';
import { isRooms } from 'zelto-app-base/chat/conversations/model/predicates';
import { selectChatcamAutoplayMode, selectPartnerId } from 'zelto-app-base/chat/conversations/selectors';
import { selectChatForm } from 'zelto-app-base/chat/sending/selectors';
import { CONVERSATION_TYPE_GROUPS, TIME_SEC } from 'zelto-app-base/model/domain';
import { CHAT_CAM_STREAM_MODE_CHATCAM } from 'zelto-app-base/model/streams';
import type { Dispatch, RootState } from 'zelto-app-base/store/types';
import { hints, tutorials } from 'zelto-app-base/strings/app';
import { isDoneSwipeRoomGuide } from 'zelto-app-base/tutorials/selectors';
import { changeTutorialState, TUT_CHAT_SWIPE_ROOM } from 'zelto-app-base/tutorials/state';
import { ChatView, type ChatViewHandle, type ChatViewProps } from './ChatView';
import { EndedConversation, useConversationEnd } from './EndedConversation';

interface ChatPagesProps extends Pick<ChatViewProps, 'active' | 'conversationId' | 'conversationType' | 'source' | 'topicId'> {
  /** Id of the screen. */
  componentId: string;
  /**
   * Passed on as the ref of ChatView, so the owner of the screen can call refreshNewMessages on
   * the list inside. It is empty while the ended notice is shown, because ChatView is then
   * unmounted.
   */
  view: Ref<ChatViewHandle>;
}

/**
 * Pages are told apart by object identity, not by key. A fresh object with the key 'chat-view'
 * would fail the test against MESSAGES and be drawn as the member list.
 */
const MEMBERS = { key: 'member-list' };
const MESSAGES = { key: 'chat-view' };
/**
 * The order is the order of swiping: members at index 0, messages at index 1. Code that turns the
 * page looks the index up with indexOf, so it follows a change of order here.
 */
const ROOM_PAGES = [MEMBERS, MESSAGES];
const CHAT_PAGES = [MESSAGES];

/** Plays the partner's camera behind the messages of a private chat. */
function PartnerCam({ componentId, conversationId }: Pick<ChatPagesProps, 'componentId' | 'conversationId'>) {
  const partnerId = useSelector((state: RootState) => selectPartnerId(state, conversationId));
  const mode = useSelector((state: RootState) => selectChatcamAutoplayMode(state, conversationId));
  // Conversations for which the selector finds no partner end here, so the component can be
  // mounted for every conversation type.
  if (!partnerId || mode === 'off') return null;
  return (
    <ChatCamViewer
      id={partnerId}
      routeKey={componentId}
      preferStreamMode={CHAT_CAM_STREAM_MODE_CHATCAM}
      initAudioEnable={false}
      autoPlay={mode}
      style={[FILL_FULL, styles.partner]}
    />
  );
}

/** Hidden while the keyboard takes up half of the screen. */
function Banner() {
  return useAnyKeyboard() ? null : <PermissionBanner text={hints.turnOnNotificatonForChatMessage} />;
}

interface SwipeGuideProps {
  conversationId: string;
  /**
   * Receives an index into ROOM_PAGES, not into CHAT_PAGES, so the guide may only be shown for
   * rooms.
   */
  onTurn(index: number): void;
}

/** Shows new room users that they can swipe to the member list. */
function SwipeGuide({ conversationId, onTurn }: SwipeGuideProps) {
  const dispatch = useDispatch<Dispatch>();
  // the guide would cover the text field and turn the page while the user is writing, maybe on a keyboard of their own
  if (useSelector((state: RootState) => selectChatForm(state, conversationId).isReplying)) return null;
  // The guide turns the real pages while it runs: previous gives index 0, the members, and next
  // gives index 1, the messages. Finishing stores the tutorial as done.
  return (
    <GestureTutorialOverlay
      description={tutorials.swipeToOtherRoomFeatures.content}
      delayToAppear={2 * TIME_SEC}
      pointerEvents="auto"
      reversed
      onPrevious={() => onTurn(ROOM_PAGES.indexOf(MEMBERS))}
      onNext={() => onTurn(ROOM_PAGES.indexOf(MESSAGES))}
      onFinish={() => dispatch(changeTutorialState(TUT_CHAT_SWIPE_ROOM, true))}
    />
  );
}

/** The messages of a conversation. Rooms also have a page with the members. */
export function ChatPages({ componentId, active, view, ...chat }: ChatPagesProps) {
  const { conversationId, conversationType } = chat;
  const isRoom = isRooms(conversationType);
  const routes = isRoom ? ROOM_PAGES : CHAT_PAGES;
  // The messages come first on opening, which means index 1 in a room and index 0 elsewhere. A
  // plain 0 would open rooms on the member list.
  const [index, setIndex] = useState(routes.indexOf(MESSAGES));
  const end = useConversationEnd(conversationId);
  const isGuideDone = useSelector(isDoneSwipeRoomGuide);
  useEffect(() => {
    // Listens only while the room's screen is active, so a title press can't turn the page of a
    // screen that is out of view. Other conversations have no member page to turn to.
    if (!isRoom || !active) return;
    // emitted when the title is pressed
    const listener = CommonEmitter.addListener(conversationId, () => setIndex(ROOM_PAGES.indexOf(MEMBERS)));
    // Without the removal, each change of activity or conversation would leave another listener
    // behind.
    return () => listener.remove();
  }, [isRoom, active, conversationId]);
  // This return has to stay below the hooks, because React needs the same hooks to run in the same
  // order on each render, whether or not the conversation has ended.
  if (end) return <EndedConversation reason={end} />;

  // In a room, index 1 gives true and index 0 gives false. In other conversations the only page is
  // the messages, so index 0 gives true.
  const isInFront = routes[index] === MESSAGES;
  // Turning to the members makes active false here even though the screen is still visible.
  // ChatView then blurs its input and unmounts ChatNews, and the pinned cameras become inactive
  // too.
  const messages = (
    <View style={FULL_FLEX}>
      <ChatView
        {...chat}
        ref={view}
        active={active && isInFront}
        // matches no screen, so everything here counts as hidden
        routeKey={isInFront ? componentId : `${componentId}- Inactive`}
      />
      {isRoom || conversationType === CONVERSATION_TYPE_GROUPS ? (
        <PinnedChatcamList
          conversationId={conversationId}
          active={active && isInFront}
          style={styles.cams}
          contentContainerStyle={styles.camCard}
        />
      ) : null}
    </View>
  );
  // Siblings are drawn in order, so the partner's camera has to come first to lie behind the
  // messages, and the guide last to lie above them.
  return (
    <View style={FULL_FLEX}>
      <PartnerCam {...{ componentId, conversationId }} />
      <Banner />
      <Pager
        routes={routes}
        index={index}
        onIndexChange={setIndex}
        renderPage={(route) => (route === MESSAGES ? messages : <RoomMemberList roomId={conversationId} style={FULL_FLEX} />)}
        style={FULL_FLEX}
      />
      {isRoom && active && !isGuideDone ? <SwipeGuide conversationId={conversationId} onTurn={setIndex} /> : null}
    </View>
  );
}

const styles = StyleSheet.create({
  // keeps the text readable on top of any picture
  partner: { opacity: 0.4 },
  cams: { position: 'absolute', top: MARGIN_V, left: MARGIN_H, right: MARGIN_H, alignItems: 'flex-end' },
  camCard: { ...FLATTEN_STYLES.shadow5, padding: 4, borderRadius: BORDER_RADIUS_LARGE, backgroundColor: WHITE_90 },
});
