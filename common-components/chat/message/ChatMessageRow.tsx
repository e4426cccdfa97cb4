/*
 * Connects one message id to what is drawn for it. The row reads the message from the store and
 * shows a loading indicator, a system event or a user's message. For the last, it gathers the
 * context from the store, the measured frame, the status and the operations, and hands them to
 * ChatMessageBubble, which needs no store access for them. A feature is mostly switched off by
 * leaving out its handler, so the conditions for menu, report and resend are decided here.
 */
import { memo, useEffect, useEffectEvent, useId, useMemo, useRef } from 'react';
import { ActivityIndicator, StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { shallowEqual, useSelector } from 'react-redux';
import { runOperation, useOperation } from 'common-components/registries';
import { BORDER, TEXT_BLACK_HINT_DISABLE, WHITE_90 } from 'common-components/theme/colors';
import { BORDER_RADIUS_LARGE, MARGIN_V } from 'common-components/theme/dimensions';
import { Touchable } from 'common-components/touch/Touchable';
import { getMessageStatus } from 'zelto-app-base/chat/messages/model/status';
import { selectMessages } from 'zelto-app-base/chat/messages/selectors';
import { TIME_SEC } from 'zelto-app-base/model/domain';
import {
  MESSAGE_STATUS_FAIL,
  MESSAGE_STATUS_REVOKE,
  MESSAGE_STATUS_SENDING,
  MESSAGE_TYPE_SYSTEM,
} from 'zelto-app-base/model/messages';
import type { ChatMessage } from 'zelto-app-base/model/records';
import type { RootState } from 'zelto-app-base/store/types';
import { frameOf, useRowWidth } from './bubbleFrame';
import { ChatMessageBubble, type MessageHandlers } from './ChatMessageBubble';
import { selectMessageContext } from './messageContext';
import { SystemMessage } from './SystemMessage';

export interface ChatMessageRowProps extends MessageHandlers {
  messageId: string;
  conversationId?: string;
  style?: StyleProp<ViewStyle>;
  /** Measured if not given. */
  width?: number;
  /** Id of the screen, for its media players. */
  routeKey?: string;
  /** Id of the media player; defaults to the message id. */
  playerId?: string;
  /** Colour of the message. Replies have their own colours. */
  backgroundColor?: string;
  reactionHidden?: boolean;
  reportButtonHidden?: boolean;
  /** Whether to show the content of a deleted message. */
  revealRevokedContent?: boolean;
  optionButtonHidden?: boolean;
  topicHidden?: boolean;
  topicPickerHidden?: boolean;
  mergeThreadButtonHidden?: boolean;
  onMessageWillUnmount?(messageId: string): void;
}

/**
 * Compared with differences of Date.now(), so it has to be in milliseconds.
 */
const RETRY_INTERVAL = 10 * TIME_SEC;

/** Loads a message that isn't in the store. Tries again at later changes of the row. */
function useMissingMessage(messageId: string, isMissing: boolean, revealRevokedContent = false) {
  const getChatMessageInfo = useOperation('getChatMessageInfo');
  const lastRequest = useRef<number>(undefined);
  // Has no dependency list on purpose: it runs after every drawing of the row, and that is what
  // triggers another try. No timer is set, so a row that isn't drawn again doesn't ask again.
  useEffect(() => {
    const isFirst = lastRequest.current === undefined;
    // Starting from 0 makes the first request due at once, because the current time is far larger
    // than the interval.
    lastRequest.current ??= 0;
    const isDue = isMissing && Date.now() - lastRequest.current > RETRY_INTERVAL;
    // With revealRevokedContent the message is also requested once after the first drawing, even
    // if it is in the store. Turning the flag on later doesn't cause this request.
    if (!isDue && !(isFirst && revealRevokedContent)) return;
    lastRequest.current = Date.now();
    void getChatMessageInfo(messageId);
  });
}

/** The status to display. A status that only this device knows is never replaced. */
function shownStatus(message: ChatMessage, isOwn: boolean) {
  // A message without a status takes the default branch, where the status is worked out from the
  // message and from whether it is the user's own.
  switch (message.status) {
    case MESSAGE_STATUS_REVOKE:
    case MESSAGE_STATUS_FAIL:
    case MESSAGE_STATUS_SENDING:
      return message.status;
    default:
      return getMessageStatus(message, isOwn);
  }
}

/** Operations for a message. A plain function, because many hooks in every row would slow down fast scrolling. */
const createOperations = (messageId: string, conversationId = '') => ({
  // showOptions, report and resend use the captured message id and ignore whatever the pressed
  // element passes along.
  showOptions: () => void runOperation('showChatMessageOptions', messageId),
  showMember: (userId = '') => void runOperation('showChatMemberOptions', conversationId, userId),
  report: () => void runOperation('reportChatMessages', { messageIds: [messageId] }),
  resend: () => void runOperation('resendChatMessage', { messageId }),
  openTopic: (topicId: string) => void runOperation('openChatThread', { conversationId, topicId }),
  changeTopic: (topicId: string) =>
    void runOperation('addChatMessageToTopic', { conversationId, messageIds: [messageId], topicId }),
});

function UserMessage(props: ChatMessageRowProps & { message: ChatMessage }) {
  const { message, messageId, conversationId, style, optionButtonHidden = false, mergeThreadButtonHidden = false } = props;
  const { ownerId, repliedThreadId } = message;
  // shallowEqual compares field by field, so a new object with equal fields doesn't draw the row
  // again. reportButtonHidden is taken out because the bubble has no such prop; it decides below
  // whether a report handler is passed.
  const { reportButtonHidden, ...context } = useSelector((state: RootState) => selectMessageContext(state, props), shallowEqual);
  const { userId, managerButtonHidden } = context;
  // Keeps the same functions between drawings. New ones each time would defeat the memo of
  // ChatMessageBubble.
  const operations = useMemo(() => createOperations(messageId, conversationId), [messageId, conversationId]);
  // Links the article to the element with the author's name, so that screen readers announce the
  // message by its author.
  const nameId = useId();
  const { frame, width } = useRowWidth(props.width);

  const isOwn = ownerId === userId;
  // isReply only chooses the place of the picture: beside a reply, inside the bubble for other
  // messages. The rest goes to the bubble as it is.
  const { isReply, ...bubbleFrame } = frameOf(message, { ...props, userId, width });
  const status = shownStatus(message, isOwn);
  const isRevoked = status === MESSAGE_STATUS_REVOKE;
  // For a deleted message optionButtonHidden has no effect; only managerButtonHidden counts. With
  // optionButtonHidden true and managerButtonHidden false, a deleted message has options and a
  // normal one has none.
  const hasOptions = !(isRevoked ? managerButtonHidden : optionButtonHidden);

  // The two spreads come first, so the props written out after them win if a name occurs twice.
  // Merging is offered only for the user's own messages that aren't deleted.
  const bubble = (
    <ChatMessageBubble
      {...context}
      {...bubbleFrame}
      id={messageId}
      nameId={nameId}
      conversationId={conversationId}
      ownerId={ownerId}
      ownerName={message.ownerName}
      text={message.text}
      attachments={message.attachments}
      status={status}
      revokedBy={message.revokedBy}
      revealRevokedContent={props.revealRevokedContent}
      // a failed message keeps its old progress, which must not be shown
      uploadProgress={status === MESSAGE_STATUS_SENDING ? message.uploadProgress : undefined}
      createdTimeMs={message.createdTimeMs}
      reactions={message.reactions}
      lastReaction={message.interact?.lastReaction}
      lastReactUserId={message.lastReactUserId}
      targetMessageId={message.targetMessageId}
      repliedThreadId={repliedThreadId}
      outerAvatarVisible={isReply}
      innerAvatarVisible={!isReply}
      topicHidden={props.topicHidden}
      topicPickerHidden={props.topicPickerHidden}
      mergeThreadButtonHidden={mergeThreadButtonHidden || !isOwn || isRevoked}
      reactionHidden={props.reactionHidden}
      playerId={props.playerId}
      routeKey={props.routeKey}
      onAvatarPress={operations.showMember}
      onNamePress={operations.showMember}
      onOptionButtonPress={hasOptions ? operations.showOptions : undefined}
      onResendButtonPress={isOwn ? operations.resend : undefined}
      onReportButtonPress={reportButtonHidden ? undefined : operations.report}
      onTopicPress={operations.openTopic}
      onChangeTopic={operations.changeTopic}
      onReplyButtonPress={props.onReplyButtonPress}
      onSelectReaction={props.onSelectReaction}
      onRequestOpenReactionSelector={props.onRequestOpenReactionSelector}
      onAdjustOffset={props.onAdjustOffset}
      onMergeThreadButtonPress={props.onMergeThreadButtonPress}
    />
  );
  // BubbleOwner draws no menu button for a failed message, so a plain press opens the options
  // then. Otherwise only a long press does.
  const isFailed = status === MESSAGE_STATUS_FAIL;
  const container = { ref: frame, role: 'article' as const, 'aria-labelledby': nameId, style };
  // Without options nothing reacts to a press on the message as a whole, so a plain View with the
  // same ref, role and label is enough.
  if (!hasOptions) return <View {...container}>{bubble}</View>;
  return (
    <Touchable
      {...container}
      data={messageId}
      activeOpacity={1}
      hitSlop={null}
      // a failed message has no menu button, so keyboard users need to focus the message itself
      focusable={isFailed}
      onPress={isFailed ? operations.showOptions : undefined}
      onLongPress={operations.showOptions}
    >
      {bubble}
    </Touchable>
  );
}

function Event({ message, messageId, conversationId }: ChatMessageRowProps & { message: ChatMessage }) {
  const { code, data, createdTimeMs } = message;
  // Not memoized, unlike in UserMessage, so SystemMessage gets a new function at each drawing.
  const { openTopic } = createOperations(messageId, conversationId);
  return <SystemMessage {...{ code, data, createdTimeMs }} style={styles.event} onTopicPress={openTopic} />;
}

/** One message in a chat, of any kind. Loads it if it is missing. */
export const ChatMessageRow = memo(function ChatMessageRow(props: ChatMessageRowProps) {
  const { messageId, onMessageWillUnmount } = props;
  // Selects this one message, so changes to other messages don't draw the row again.
  const message = useSelector((state: RootState) => selectMessages(state).get(messageId));
  useMissingMessage(messageId, !message, props.revealRevokedContent);
  // An effect event sees the latest props. The cleanup below can therefore keep an empty
  // dependency list and still report the current id to the current callback. It runs when the row
  // is removed, not when messageId changes.
  const leave = useEffectEvent(() => onMessageWillUnmount?.(messageId));
  useEffect(() => () => leave(), []);

  // Must stay below the hooks, which have to run in every drawing. The hooks that need a message
  // are in UserMessage, which is drawn only when there is one.
  if (!message) return <ActivityIndicator color={TEXT_BLACK_HINT_DISABLE} style={styles.missing} />;
  if (message.type === MESSAGE_TYPE_SYSTEM) return <Event {...props} message={message} />;
  return <UserMessage {...props} message={message} />;
});

/**
 * alignSelf lets the event be as narrow as its text; longer text wraps at 90% of the available
 * width.
 */
const styles = StyleSheet.create({
  missing: { alignSelf: 'center', marginVertical: MARGIN_V },
  event: {
    alignSelf: 'center',
    maxWidth: '90%',
    marginVertical: MARGIN_V / 2,
    paddingHorizontal: 12,
    paddingVertical: MARGIN_V / 2,
    borderRadius: BORDER_RADIUS_LARGE,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: BORDER,
    // also readable on top of a picture
    backgroundColor: WHITE_90,
  },
});
