import { useState, type Ref } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { RoomMemberList } from 'common-components/chat/members/RoomMemberList';
import { Entypo } from 'common-components/icons/iconSets';
import { PermissionBanner } from 'common-components/permissions/PermissionBanner';
import { TEXT_BLACK_HINT_DISABLE, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { MARGIN_V } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, FULL_FLEX } from 'common-components/theme/styles';
import { GestureTutorialOverlay } from 'common-components/tutorials/GestureTutorialOverlay';
import { useAnyKeyboard } from 'platform/keyboard';
import { Pager } from 'platform/pager';
import { isRooms } from 'zelto-app-base/chat/conversations/model/predicates';
import { selectConversations } from 'zelto-app-base/chat/conversations/selectors';
import { CONVERSATION_STATUS_DELETED, TIME_SEC } from 'zelto-app-base/model/domain';
import type { Dispatch, RootState } from 'zelto-app-base/store/types';
import { hints, sentences, tutorials } from 'zelto-app-base/strings/app';
import { isDoneSwipeRoomGuide } from 'zelto-app-base/tutorials/selectors';
import { changeTutorialState, TUT_CHAT_SWIPE_ROOM } from 'zelto-app-base/tutorials/state';
import { ChatView, type ChatViewHandle, type ChatViewProps } from './ChatView';

interface ChatPagesProps
  extends Pick<ChatViewProps, 'active' | 'conversationId' | 'conversationType' | 'source' | 'topicId'> {
  /** Of the screen. */
  componentId: string;
  view: Ref<ChatViewHandle>;
}

const MEMBERS = { key: 'member-list' };
const MESSAGES = { key: 'chat-view' };
const ROOM_PAGES = [MEMBERS, MESSAGES];
const CHAT_PAGES = [MESSAGES];

function DeletedConversation() {
  return (
    <View style={FLATTEN_STYLES.fullFlexCenterAll}>
      <Entypo name="emoji-sad" size={84} color={TEXT_BLACK_HINT_DISABLE} />
      <Text style={styles.deleted}>{sentences.conversationIsDeleted}</Text>
    </View>
  );
}

/** Makes room while a keyboard takes half of the screen. */
function Banner() {
  return useAnyKeyboard() ? null : <PermissionBanner text={hints.turnOnNotificatonForChatMessage} />;
}

/** Shows those who are new to rooms that the members are one swipe away. */
function SwipeGuide({ onTurn }: { onTurn(index: number): void }) {
  const dispatch = useDispatch<Dispatch>();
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

/** The messages of a conversation; in a room the members stand beside them. */
export function ChatPages({ componentId, active, view, ...chat }: ChatPagesProps) {
  const { conversationId, conversationType } = chat;
  const isRoom = isRooms(conversationType);
  const routes = isRoom ? ROOM_PAGES : CHAT_PAGES;
  const [index, setIndex] = useState(routes.indexOf(MESSAGES));
  const isDeleted = useSelector(
    (state: RootState) => selectConversations(state)?.get(conversationId)?.status === CONVERSATION_STATUS_DELETED,
  );
  const isGuideDone = useSelector(isDoneSwipeRoomGuide);
  if (isDeleted) return <DeletedConversation />;

  const isInFront = routes[index] === MESSAGES;
  const messages = (
    <ChatView
      {...chat}
      ref={view}
      active={active && isInFront}
      // no screen has this one, so that nothing here counts as on screen
      routeKey={isInFront ? componentId : `${componentId}- Inactive`}
    />
  );
  return (
    <View style={FULL_FLEX}>
      <Banner />
      <Pager
        routes={routes}
        index={index}
        onIndexChange={setIndex}
        renderPage={(route) => (route === MESSAGES ? messages : <RoomMemberList roomId={conversationId} style={FULL_FLEX} />)}
        style={FULL_FLEX}
      />
      {isRoom && active && !isGuideDone ? <SwipeGuide onTurn={setIndex} /> : null}
    </View>
  );
}

const styles = StyleSheet.create({
  deleted: { ...FLATTEN_STYLES.h6Text, marginTop: 2 * MARGIN_V, color: TEXT_BLACK_SECONDARY },
});
