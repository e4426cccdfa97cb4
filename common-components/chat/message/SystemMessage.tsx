import { memo } from 'react';
import type { StyleProp, TextStyle, ViewStyle } from 'react-native';
import { StyleSheet, View } from 'react-native';
import { ChatcamPublishCard, type PublishedStream } from 'common-components/chat/live/ChatcamPublishCard';
import { ChatcamViewRequestCard } from 'common-components/chat/live/ChatcamViewRequestCard';
import { LivecamPinRequestCard } from 'common-components/chat/live/LivecamPinRequestCard';
import { PermissionRequestCard } from 'common-components/chat/requests/PermissionRequestCard';
import { RichContentText } from 'common-components/richText/RichContentText';
import { BADGE_COLOR, noteColor, PRIMARY_DARK, WHITE_50 } from 'common-components/theme/colors';
import { FLATTEN_STYLES, FONT_WEIGHT_300_ITALIC_STYLE } from 'common-components/theme/styles';
import { REQUEST_TYPE_CONVERSATION_PERMISSION } from 'zelto-app-base/chat/conversations/requests/state';
import { EVENTS, fillIn } from 'zelto-app-base/chat/messages/model/events';
import { MEDIA_TYPE_CHATCAM } from 'zelto-app-base/model/domain';
import { lookUp } from 'zelto-app-base/model/lookUp';
import * as codes from 'zelto-app-base/model/messages';
import { commonSentences } from 'zelto-app-base/strings/common';
import { TopicEvent } from './TopicEvent';

/**
 * The data of an event. The fields depend on its code, and any may be missing. For a camera that was turned on, it is
 * the stream.
 */
export interface SystemMessageData extends PublishedStream {
  /** Who caused the event. */
  owner?: string;
  addedMember?: string;
  removedMember?: string;
  otherMember?: string;
  /** Title of the group or topic. */
  title?: string;
  topicId?: string;
  color?: string;
  oldTitle?: string;
  oldColor?: string;
  /** Id of a permission request. */
  requestId?: string;
  /** Id of the message, which is also the id of a live camera request. */
  messageId?: string;
  /** The room in which someone asks to show their camera. */
  roomId?: string;
  attachmentId?: string;
  attachmentType?: string;
}

export interface SystemMessageProps {
  code?: string;
  data?: SystemMessageData;
  createdTimeMs?: number;
  style?: StyleProp<ViewStyle>;
  textStyle?: StyleProp<TextStyle>;
  onTopicPress?(topicId: string): void;
}

interface Look {
  needsOwner?: boolean;
  color?: string;
  /** Whether the names can't be pressed. */
  disabled?: boolean;
}

/** Styles of the events that are shown as one line. */
const LOOKS: Partial<Record<string, Look>> = {
  [codes.MESSAGE_SYSTEM_ADD_MEMBER]: { color: PRIMARY_DARK },
  [codes.MESSAGE_SYSTEM_REMOVE_MEMBER]: { disabled: true },
  [codes.MESSAGE_SYSTEM_MEMBER_QUIT]: { disabled: true },
  [codes.MESSAGE_SYSTEM_PROMOTE_ADMIN]: { color: BADGE_COLOR },
  [codes.MESSAGE_SYSTEM_DEMOTE_ADMIN]: { disabled: true },
  [codes.MESSAGE_SYSTEM_CHANGE_CONVERSATION_BACKGROUND]: { needsOwner: true },
  [codes.MESSAGE_SYSTEM_CHANGE_CONVERSATION_AVATAR]: { needsOwner: true },
  [codes.MESSAGE_SYSTEM_CHANGE_CONVERSATION_TITLE]: { needsOwner: true },
};

/** A card about someone's live camera. */
function LiveCard({ code, data, createdTimeMs, style }: SystemMessageProps & { data: SystemMessageData }) {
  const frame = [style, styles.liveCard];
  if (code === codes.MESSAGE_SYSTEM_PUBLISH_CHAT_CAM) {
    return <ChatcamPublishCard stream={data} createdTimeMs={createdTimeMs} style={frame} />;
  }
  const { owner, messageId, roomId, attachmentId, attachmentType } = data;
  if (!owner || !messageId) return null;
  const request = { owner, messageId, createdTimeMs, style: frame };
  if (code === codes.MESSAGE_SYSTEM_REQUEST_CHAT_CAM) return <ChatcamViewRequestCard {...request} />;
  if (attachmentType !== MEDIA_TYPE_CHATCAM || !roomId || !attachmentId) return null;
  return <LivecamPinRequestCard {...request} conversationId={roomId} attachmentId={attachmentId} />;
}

const LIVE_CODES: readonly (string | undefined)[] = [
  codes.MESSAGE_SYSTEM_PUBLISH_CHAT_CAM,
  codes.MESSAGE_SYSTEM_REQUEST_CHAT_CAM,
  codes.MESSAGE_SYSTEM_REQUEST_PIN_ATTACHMENT,
];

/** An event in a conversation. Unknown or incomplete events are not drawn. */
export const SystemMessage = memo(function SystemMessage(props: SystemMessageProps) {
  const { code, data, style, textStyle, onTopicPress } = props;
  if (!data) return null;
  if (LIVE_CODES.includes(code)) return <LiveCard {...props} data={data} />;
  if (code === codes.MESSAGE_SYSTEM_REQUEST_PERMISSIONS) {
    const { owner, requestId } = data;
    if (!owner || !requestId) return null;
    return <PermissionRequestCard {...{ requestId, style }} requestType={REQUEST_TYPE_CONVERSATION_PERMISSION} />;
  }
  const look = lookUp(LOOKS, code);
  const [sentence, ...fields] = lookUp(EVENTS, code) ?? [];
  if (!look || !sentence) return <TopicEvent {...{ code, data, style, onTopicPress }} />;
  if (look.needsOwner && !data.owner) return null;
  const values = fields.map((field) => fillIn(field, data[field as keyof SystemMessageData]));
  return (
    <View style={style}>
      <RichContentText
        content={commonSentences.formatString(commonSentences[sentence], ...values)}
        disabled={look.disabled}
        style={[styles.text, { color: noteColor(look.color) }, textStyle]}
      />
    </View>
  );
});

const styles = StyleSheet.create({
  liveCard: { borderWidth: StyleSheet.hairlineWidth, borderColor: 'black', backgroundColor: `var(--card-color, ${WHITE_50})` },
  text: { ...FLATTEN_STYLES.captionText, ...FONT_WEIGHT_300_ITALIC_STYLE, textAlign: 'center' },
});
