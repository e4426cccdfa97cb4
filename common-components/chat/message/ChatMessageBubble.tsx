import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { UserName } from 'common-components/people/UserName';
import type { ReactionSelectorRequest } from 'common-components/reactions/ReactionSelector';
import { RichContentText } from 'common-components/richText/RichContentText';
import { IN_MESSAGE_BUBBLE_COLOR, TEXT_BLACK_PRIMARY } from 'common-components/theme/colors';
import { BORDER_RADIUS_MEDIUM, MARGIN_H, MARGIN_V } from 'common-components/theme/dimensions';
import { FONT_WEIGHT_500_STYLE } from 'common-components/theme/styles';
import { TimeText } from 'common-components/time/TimeText';
import type { Measured } from 'platform/layout';
import type { ReactionType } from 'zelto-app-base/model/domain';
import type { MessageStatus } from 'zelto-app-base/model/messages';
import type { ChatMessage, ChatTopic } from 'zelto-app-base/model/records';

/** What the list of messages is told. */
export interface MessageHandlers {
  /** Without one a message can't be answered. */
  onReplyButtonPress?(id: string, topicId?: string): void;
  onSelectReaction?(reaction: ReactionType, message: { id: string }): void;
  onRequestOpenReactionSelector?(request: ReactionSelectorRequest): void;
  /** "Reply" was pressed: gets the place of the line below the bubble. */
  onAdjustOffset?(frame: Measured & { ref: View }): void;
  onMergeThreadButtonPress?(id: string): void;
}

export interface ChatMessageBubbleProps extends MessageHandlers {
  id: string;
  message: ChatMessage;
  conversationId?: string;
  conversationType?: string;
  userId?: string;
  /** As it is shown. */
  status?: MessageStatus | null;
  revealRevokedContent?: boolean;
  topicInfo?: ChatTopic;
  /** Of the topic. */
  tintColor?: string;
  backgroundColor?: string;
  fontSizeMultiplier?: number;
  /** What there is room for. */
  messageWidth: number;
  outerAvatarVisible?: boolean;
  innerAvatarVisible?: boolean;
  topicHidden?: boolean;
  topicPickerHidden?: boolean;
  mergeThreadButtonHidden?: boolean;
  reactionHidden?: boolean;
  managerButtonHidden?: boolean;
  ownerSex?: string;
  ownerInterestedSex?: string[];
  playerId?: string;
  routeKey?: string;
  onAvatarPress?(userId: string): void;
  onNamePress?(userId: string): void;
  onOptionButtonPress?(id: string): void;
  onReportButtonPress?(id: string): void;
  onTopicPress?(topicId: string): void;
  onChangeTopic?(topicId: string): void;
}

export const ChatMessageBubble = memo(function ChatMessageBubble(props: ChatMessageBubbleProps) {
  const { message, backgroundColor = IN_MESSAGE_BUBBLE_COLOR, messageWidth } = props;
  return (
    <View style={styles.column}>
      <View style={[styles.bubble, { backgroundColor, maxWidth: messageWidth }]}>
        <UserName userId={message.ownerId} style={styles.name} />
        {message.text ? <RichContentText content={message.text} /> : null}
      </View>
      <TimeText time={message.createdTimeMs} initExpanded={false} />
    </View>
  );
});

const styles = StyleSheet.create({
  column: { alignItems: 'flex-start' },
  bubble: { paddingHorizontal: MARGIN_H, paddingVertical: MARGIN_V / 2, borderRadius: BORDER_RADIUS_MEDIUM },
  name: { fontSize: 14, color: TEXT_BLACK_PRIMARY, ...FONT_WEIGHT_500_STYLE },
});
