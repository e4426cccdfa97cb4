import { memo, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import type { OffsetFrame } from 'common-components/chat/offsetFrame';
import { UserAvatar } from 'common-components/people/UserAvatar';
import type { ReactionSelectorRequest } from 'common-components/reactions/ReactionSelector';
import { ReactionSummary } from 'common-components/reactions/ReactionSummary';
import type { TextReactionButtonHandle } from 'common-components/reactions/TextReactionButton';
import {
  DELETED_MESSAGE_BACKGROUND_COLOR,
  IN_MESSAGE_BUBBLE_COLOR,
  NESTED_MESSAGE_BUBBLE_COLOR,
} from 'common-components/theme/colors';
import { BORDER_RADIUS_MEDIUM, MARGIN_H, REACTION_STATISTIC_SIZE_SMALL } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { useSpareMoment } from 'platform/idle';
import { getOpositeColor } from 'zelto-app-base/model/colors';
import type { ConversationType, ReactionType } from 'zelto-app-base/model/domain';
import { MESSAGE_STATUS_REVOKE, type MessageStatus } from 'zelto-app-base/model/messages';
import type { Attachment, ChatTopic, ReactionCounts } from 'zelto-app-base/model/records';
import { BubbleButtons, roomForButtons } from './BubbleButtons';
import { AVATAR_SIZE, BubbleOwner } from './BubbleOwner';
import { MessageActions } from './MessageActions';
import { MessageContent } from './MessageContent';
import { NestedQuotedMessage, QUOTE_OVERLAP } from './NestedQuotedMessage';
import { RevokedContent } from './RevokedContent';
import { TopicStrip } from './TopicStrip';

/** Callbacks of the message list. */
export interface MessageHandlers {
  /** If missing, messages can't be replied to. */
  onReplyButtonPress?(id: string, topicId?: string): void;
  onSelectReaction?(reaction: ReactionType, message: { id: string }): void;
  /** Opens the reaction picker. */
  onRequestOpenReactionSelector?(request: ReactionSelectorRequest): void;
  /** Called when "Reply" is pressed, with the position of the line below the message. */
  onAdjustOffset?(frame: OffsetFrame): void;
  onMergeThreadButtonPress?(id: string): void;
}

export interface ChatMessageBubbleProps extends MessageHandlers {
  id: string;
  conversationId?: string;
  conversationType?: ConversationType;
  ownerId?: string;
  /** Fallback if the phone doesn't know the author. */
  ownerName?: string;
  /** In rooms: the author's gender and the genders that they look for. */
  ownerSex?: string;
  ownerInterestedSex?: readonly string[];
  /** The signed-in user. */
  userId?: string;
  text?: string;
  attachments?: Attachment[];
  /** The status to display. */
  status?: MessageStatus | null;
  revokedBy?: string;
  /** Whether to show the content of a deleted message. */
  revealRevokedContent?: boolean;
  /** Upload progress of the media, from 0 to 100. */
  uploadProgress?: number;
  createdTimeMs?: number;
  reactions?: ReactionCounts;
  /** The user's last reaction. */
  lastReaction?: ReactionType;
  lastReactUserId?: string;
  /** The message that this one replies to, and the message that started the thread. */
  targetMessageId?: string;
  repliedThreadId?: string;
  topicInfo?: ChatTopic;
  /** Colour of the topic. */
  tintColor?: string;
  backgroundColor?: string;
  bubbleRadius?: number;
  fontSizeMultiplier?: number;
  /** The available width. */
  messageWidth: number;
  /** Whether to align the message to the left. Otherwise it is aligned to the right. */
  layoutLtr?: boolean;
  /** Whether to show the picture beside the message. Otherwise it is inside, before the name. */
  outerAvatarVisible?: boolean;
  innerAvatarVisible?: boolean;
  outerAvatarSize?: number;
  innerAvatarSize?: number;
  /** Needed for the address of the picture. */
  token?: string | null;
  avatarChangeKey?: string | number;
  topicHidden?: boolean;
  topicPickerHidden?: boolean;
  mergeThreadButtonHidden?: boolean;
  reactionHidden?: boolean;
  /** Whether to hide who has deleted the message. */
  managerButtonHidden?: boolean;
  playerId?: string;
  routeKey?: string;
  /** DOM id of the element with the author's name. */
  nameId?: string;
  onAvatarPress?(userId?: string): void;
  onNamePress?(userId?: string): void;
  onOptionButtonPress?(id: string): void;
  onResendButtonPress?(id: string): void;
  onReportButtonPress?(id: string): void;
  onTopicPress?(topicId: string): void;
  onChangeTopic?(topicId: string): void;
}

const TAKEN_BACK_BACKGROUND = '#EEEEEE';

/** The text colour for a message with this background. */
export const textColorOn = (backgroundColor = IN_MESSAGE_BUBBLE_COLOR) =>
  getOpositeColor(backgroundColor, 'white', 'black', 'black');

/** Style of a message, depending on whether it was deleted by its author, by someone else, or is shown anyway. */
function getAppearance({ ownerId, status, revokedBy, revealRevokedContent, backgroundColor }: ChatMessageBubbleProps) {
  const isRevoked = status === MESSAGE_STATUS_REVOKE;
  const isHidden = isRevoked && !revealRevokedContent;
  const isTakenBack = isHidden && (!revokedBy || revokedBy === ownerId);
  const revokedColor = isTakenBack ? TAKEN_BACK_BACKGROUND : DELETED_MESSAGE_BACKGROUND_COLOR;
  return {
    isHidden,
    isTakenBack,
    hasOwner: !isRevoked || Boolean(revokedBy),
    background: isRevoked ? revokedColor : (backgroundColor ?? IN_MESSAGE_BUBBLE_COLOR),
    color: textColorOn(backgroundColor),
  };
}

function QuotedTarget({ id, targetMessageId, playerId = id, ...props }: ChatMessageBubbleProps) {
  const { outerAvatarSize = AVATAR_SIZE, bubbleRadius = BORDER_RADIUS_MEDIUM, messageWidth, routeKey } = props;
  if (!props.repliedThreadId || !targetMessageId || props.repliedThreadId === targetMessageId) return null;
  return (
    <View style={[styles.quoted, { marginLeft: outerAvatarSize + MARGIN_H, borderRadius: bubbleRadius }]}>
      <NestedQuotedMessage
        id={targetMessageId}
        playerId={`${playerId}:${targetMessageId}`}
        messageWidth={messageWidth}
        routeKey={routeKey}
      />
    </View>
  );
}

/** A message written by a person, with all its actions. */
export const ChatMessageBubble = memo(function ChatMessageBubble(props: ChatMessageBubbleProps) {
  const { topicInfo, outerAvatarVisible = true, bubbleRadius = BORDER_RADIUS_MEDIUM } = props;
  const reactionButton = useRef<TextReactionButtonHandle>(null);
  // buttons are the most expensive part of a row, and not needed during fast scrolling
  const isSettled = useSpareMoment();
  const { isHidden, isTakenBack, hasOwner, background, color } = getAppearance(props);
  return (
    <>
      <QuotedTarget {...props} />
      <View style={[styles.row, props.layoutLtr === false && styles.mirrored]}>
        {outerAvatarVisible && hasOwner ? (
          <UserAvatar
            userId={props.ownerId}
            token={props.token}
            changeKey={props.avatarChangeKey}
            size={props.outerAvatarSize ?? AVATAR_SIZE}
            onPress={props.onAvatarPress}
          />
        ) : null}
        <View style={styles.column}>
          <View style={styles.line}>
            <View style={[styles.bubbleColumn, !isSettled && roomForButtons(props)]}>
              <View style={[styles.bubble, { borderRadius: bubbleRadius, backgroundColor: background }]}>
                {topicInfo && !props.topicHidden ? <TopicStrip {...props} topicInfo={topicInfo} /> : null}
                {hasOwner ? <BubbleOwner {...props} {...{ color, isSettled }} /> : null}
                {isHidden ? (
                  <RevokedContent {...props} {...{ color, isTakenBack }} />
                ) : (
                  <MessageContent {...props} color={color} />
                )}
              </View>
              {isSettled && !isHidden ? (
                <ReactionSummary
                  reactions={props.reactions}
                  lastReactUserId={props.lastReactUserId}
                  enableAnimation
                  size={REACTION_STATISTIC_SIZE_SMALL}
                  style={styles.summary}
                  onPress={props.reactionHidden ? undefined : () => reactionButton.current?.onOpenReactionSelections()}
                />
              ) : null}
            </View>
            {isSettled ? <BubbleButtons {...props} /> : null}
          </View>
          {isHidden ? null : <MessageActions {...props} {...{ reactionButton, isSettled }} />}
        </View>
      </View>
    </>
  );
});

const styles = StyleSheet.create({
  quoted: {
    alignSelf: 'flex-start',
    marginBottom: -QUOTE_OVERLAP,
    overflow: 'hidden',
    backgroundColor: NESTED_MESSAGE_BUBBLE_COLOR,
  },
  row: { flexDirection: 'row', alignItems: 'flex-start', gap: MARGIN_H },
  mirrored: { flexDirection: 'row-reverse' },
  column: { flexShrink: 1 },
  // keeps the buttons above the touch areas of the row below
  line: { flexDirection: 'row', alignItems: 'center', zIndex: 1 },
  bubbleColumn: { flexShrink: 1 },
  bubble: { overflow: 'hidden' },
  // on the lower edge of the message
  summary: {
    position: 'absolute',
    left: MARGIN_H,
    bottom: -7,
    paddingHorizontal: 3,
    borderRadius: 20,
    backgroundColor: 'white',
    ...FLATTEN_STYLES.shadow3,
  },
});
