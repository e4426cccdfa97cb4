/*
 * Renders the one-line preview in a conversation's row. The cases are tried in order and each
 * returns early: typing members hide the message, a message without a summary shows nothing, and a
 * system message is set as an event. What remains is a chat message, with a status icon or the
 * sender's name in front where needed.
 */
import { StyleSheet, Text, View } from 'react-native';
import { MessageStatusIcon } from 'common-components/chat/message/MessageStatusIcon';
import { TypingIndicator } from 'common-components/chat/TypingIndicator';
import { UserName } from 'common-components/people/UserName';
import { RichContentText } from 'common-components/richText/RichContentText';
import { TEXT_BLACK_PRIMARY, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import {
  FLATTEN_STYLES,
  FONT_WEIGHT_300_ITALIC_STYLE,
  FONT_WEIGHT_500_STYLE,
  ONE_LINE_TEXT,
} from 'common-components/theme/styles';
import { getMessageStatus } from 'zelto-app-base/chat/messages/model/status';
import { CONVERSATION_TYPE_GROUPS, CONVERSATION_TYPE_PM } from 'zelto-app-base/model/domain';
import { MESSAGE_TYPE_SYSTEM } from 'zelto-app-base/model/messages';
import type { ChatMessage, ConversationInfo } from 'zelto-app-base/model/records';
import { summarize } from './model/summary';

interface LastMessageLineProps {
  conversation: ConversationInfo | undefined;
  message: ChatMessage | null;
  userId: string | null | undefined;
  isUnseen: boolean;
}

/** Who is typing, or otherwise the last message or event. */
export function LastMessageLine({ conversation, message, userId, isUnseen }: LastMessageLineProps) {
  // Without a conversation both fields are undefined. The message is still shown, and since the
  // type then isn't private, a message from someone else gets its sender's name.
  const { conversationType, typingUsers } = conversation ?? {};
  if (typingUsers?.size) {
    const isChatGroup = conversationType === CONVERSATION_TYPE_GROUPS;
    return <TypingIndicator typingUsers={typingUsers} isChatGroup={isChatGroup} style={styles.line} textStyle={styles.text} />;
  }
  // A summary exists only if there is a message, so the lines after the check can use message
  // without testing it again.
  const summary = message && summarize(message);
  if (!summary) return null;
  // An event has neither sender nor status here, and it looks the same whether seen or not.
  if (message.type === MESSAGE_TYPE_SYSTEM) {
    return (
      <View style={styles.line}>
        <RichContentText content={summary} numberOfLines={1} disabled style={styles.event} peopleTagStyle={styles.person} />
      </View>
    );
  }
  // Used for the name, the colon and the text alike, so that the whole line changes its weight
  // together.
  const look = [styles.text, isUnseen && styles.unseen];
  // Own messages carry their status. Those of others carry the sender's name, except in a private
  // conversation, where the title already tells who it is.
  const isOwn = message.ownerId === userId;
  return (
    <View style={styles.line}>
      {isOwn ? <MessageStatusIcon status={getMessageStatus(message)} size={20} /> : null}
      {isOwn || conversationType === CONVERSATION_TYPE_PM ? null : (
        <View style={styles.sender}>
          <UserName userId={message.ownerId} numberOfLines={1} disabled style={look} />
          <Text style={look}>:</Text>
        </View>
      )}
      <RichContentText content={summary} numberOfLines={1} disabled style={look} peopleTagStyle={look} />
    </View>
  );
}

/**
 * The sender may fill at most half the line and doesn't shrink, so a long name leaves room for the
 * message, which gives way instead. The height of 22 matches a line of the placeholder in
 * ConversationRow.
 */
const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center', gap: 4, minHeight: 22 },
  text: { ...FLATTEN_STYLES.body2Text, ...ONE_LINE_TEXT, flexShrink: 1, color: TEXT_BLACK_SECONDARY },
  unseen: { ...FONT_WEIGHT_500_STYLE, color: TEXT_BLACK_PRIMARY },
  sender: { flexDirection: 'row', flexShrink: 0, maxWidth: '50%' },
  event: {
    ...FLATTEN_STYLES.captionText,
    ...FONT_WEIGHT_300_ITALIC_STYLE,
    ...ONE_LINE_TEXT,
    flexShrink: 1,
    color: TEXT_BLACK_SECONDARY,
  },
  person: { color: TEXT_BLACK_PRIMARY },
});
