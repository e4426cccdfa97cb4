import { memo, useEffect, useEffectEvent, useRef, useState } from 'react';
import { ActivityIndicator, StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { shallowEqual, useSelector } from 'react-redux';
import { useOperation } from 'common-components/registries';
import { REPLY_MESSAGE_BUBBLE_COLOR, REPLY_MESSAGE_BUBBLE_COLOR2, TEXT_BLACK_HINT_DISABLE } from 'common-components/theme/colors';
import { MARGIN_V } from 'common-components/theme/dimensions';
import { Touchable } from 'common-components/touch/Touchable';
import { selectMessages } from 'zelto-app-base/chat/messages/selectors';
import { getMessageStatus } from 'zelto-app-base/chat/messages/model/status';
import { getTopicColor } from 'zelto-app-base/model/colors';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { TIME_SEC } from 'zelto-app-base/model/domain';
import {
  MESSAGE_STATUS_FAIL,
  MESSAGE_STATUS_REVOKE,
  MESSAGE_STATUS_SENDING,
  MESSAGE_TYPE_SYSTEM,
} from 'zelto-app-base/model/messages';
import type { ChatMessage } from 'zelto-app-base/model/records';
import type { RootState } from 'zelto-app-base/store/types';
import { ChatMessageBubble, type MessageHandlers } from './ChatMessageBubble';
import { selectMessageContext } from './messageContext';

export interface ChatMessageRowProps extends MessageHandlers {
  messageId: string;
  conversationId?: string;
  style?: StyleProp<ViewStyle>;
  /** Of the screen, for the players of the message's media. */
  routeKey?: string;
  /** Of its media; the message's id without one. */
  playerId?: string;
  /** Of the bubble. Replies have colours of their own. */
  backgroundColor?: string;
  reactionHidden?: boolean;
  reportButtonHidden?: boolean;
  /** Shows what was taken back too. */
  revealRevokedContent?: boolean;
  optionButtonHidden?: boolean;
  topicHidden?: boolean;
  topicPickerHidden?: boolean;
  mergeThreadButtonHidden?: boolean;
  onMessageWillUnmount?(messageId: string): void;
}

const MERGE_BUTTON_WIDTH = 48;
const RETRY_INTERVAL = 10 * TIME_SEC;
const KEPT_STATUSES: readonly unknown[] = [MESSAGE_STATUS_REVOKE, MESSAGE_STATUS_FAIL, MESSAGE_STATUS_SENDING];

/** Asks for a message that isn't held, and again with later changes of the row. */
function useMissingMessage(messageId: string, isMissing: boolean, revealRevokedContent = false) {
  const getChatMessageInfo = useOperation('getChatMessageInfo');
  const lastRequest = useRef<number>(undefined);
  useEffect(() => {
    const isFirst = lastRequest.current === undefined;
    lastRequest.current ??= 0;
    const isDue = isMissing && Date.now() - lastRequest.current > RETRY_INTERVAL;
    if (!isDue && !(isFirst && revealRevokedContent)) return;
    lastRequest.current = Date.now();
    void getChatMessageInfo(messageId);
  });
}

interface UserMessageProps extends ChatMessageRowProps {
  message: ChatMessage;
}

function UserMessage(props: UserMessageProps) {
  const { message, messageId, conversationId, style, optionButtonHidden = false, mergeThreadButtonHidden = false } = props;
  const { ownerId, repliedThreadId, status } = message;
  const { reportButtonHidden, managerButtonHidden, ...context } = useSelector(
    (state: RootState) => selectMessageContext(state, props),
    shallowEqual,
  );
  const [messageWidth, setMessageWidth] = useState(0.8 * DeviceInfo.screenWidth);
  const showChatMessageOptions = useOperation('showChatMessageOptions');
  const showChatMemberOptions = useOperation('showChatMemberOptions');
  const reportChatMessages = useOperation('reportChatMessages');
  const addChatMessageToTopic = useOperation('addChatMessageToTopic');
  const openChatThread = useOperation('openChatThread');

  const { userId, topicInfo } = context;
  const isOwn = ownerId === userId;
  const isReply = repliedThreadId !== undefined && repliedThreadId !== messageId;
  const isRevoked = status === MESSAGE_STATUS_REVOKE;
  const hasOptions = isRevoked ? !managerButtonHidden : !optionButtonHidden;
  const showOptions = (id: string) => void showChatMessageOptions(id);
  const showMember = (id: string) => void showChatMemberOptions(conversationId!, id);

  const bubble = (
    <ChatMessageBubble
      {...props}
      {...context}
      id={messageId}
      message={message}
      status={KEPT_STATUSES.includes(status) ? status : getMessageStatus(message, isOwn)}
      backgroundColor={isReply ? (isOwn ? REPLY_MESSAGE_BUBBLE_COLOR2 : REPLY_MESSAGE_BUBBLE_COLOR) : props.backgroundColor}
      tintColor={topicInfo && (topicInfo.color || getTopicColor(topicInfo.title))}
      messageWidth={messageWidth - (mergeThreadButtonHidden || repliedThreadId ? 0 : MERGE_BUTTON_WIDTH)}
      outerAvatarVisible={isReply}
      innerAvatarVisible={!isReply}
      managerButtonHidden={managerButtonHidden}
      mergeThreadButtonHidden={mergeThreadButtonHidden || !isOwn || isRevoked}
      onAvatarPress={showMember}
      onNamePress={showMember}
      onOptionButtonPress={hasOptions ? showOptions : undefined}
      onReportButtonPress={reportButtonHidden ? undefined : (id) => void reportChatMessages({ messageIds: [id] })}
      onTopicPress={(topicId) => void openChatThread({ conversationId, topicId })}
      onChangeTopic={(topicId) => void addChatMessageToTopic({ conversationId, messageIds: [messageId], topicId } as never)}
    />
  );
  const frame = {
    style,
    onLayout: ({ nativeEvent: { layout } }: { nativeEvent: { layout: { width: number } } }) => setMessageWidth(layout.width),
  };
  if (!hasOptions) return <View {...frame}>{bubble}</View>;
  return (
    <Touchable {...frame} role="article" focusable={false} activeOpacity={1} hitSlop={null} data={messageId} onLongPress={showOptions}>
      {bubble}
    </Touchable>
  );
}

/** One message of a chat, whoever or whatever it comes from. Asks for it when it isn't there. */
export const ChatMessageRow = memo(function ChatMessageRow(props: ChatMessageRowProps) {
  const { messageId, revealRevokedContent, onMessageWillUnmount } = props;
  const message = useSelector((state: RootState) => selectMessages(state).get(messageId));
  useMissingMessage(messageId, !message, revealRevokedContent);
  const leave = useEffectEvent(() => onMessageWillUnmount?.(messageId));
  useEffect(() => () => leave(), []);

  if (!message) return <ActivityIndicator color={TEXT_BLACK_HINT_DISABLE} style={styles.missing} />;
  if (message.type === MESSAGE_TYPE_SYSTEM) return null;
  return <UserMessage {...props} message={message} />;
});

const styles = StyleSheet.create({ missing: { alignSelf: 'center', marginVertical: MARGIN_V } });
