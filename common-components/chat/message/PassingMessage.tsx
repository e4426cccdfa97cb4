/*
 * Prepares and draws a light replacement for a message row. selectPassingMessage collects the
 * finished values from the store, and PassingMessage draws them without reading the store itself.
 * Widths, name styles and spacing come from the modules of the full bubble, so that both versions
 * take up the same room. The selector gives undefined for messages with parts that this version
 * doesn't draw, and the caller has to handle that case.
 */
import { StyleSheet, Text, View, type StyleProp, type ViewStyle } from 'react-native';
import { BORDER, IN_MESSAGE_BUBBLE_COLOR } from 'common-components/theme/colors';
import { BORDER_RADIUS_MEDIUM, MARGIN_H } from 'common-components/theme/dimensions';
import { madeOnce } from 'platform/styles';
import { isShared } from 'zelto-app-base/chat/messages/model/status';
import { selectMessages } from 'zelto-app-base/chat/messages/selectors';
import { MESSAGE_TYPE_SYSTEM } from 'zelto-app-base/model/messages';
import { selectShownName } from 'zelto-app-base/people/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import { frameOf } from './bubbleFrame';
import { roomForButtons } from './BubbleButtons';
import { AVATAR_SIZE, describeSearch, nameStyleOf, NAMES, OWNER_LINE, searchStyleOf, WITH_OPTIONS } from './BubbleOwner';
import { textColorOn } from './ChatMessageBubble';
import type { ChatMessageRowProps } from './ChatMessageRow';
import { ACTIONS_HEIGHT } from './MessageActions';
import { TEXT_PLACE, textWidthIn } from './MessageContent';
import { selectMessageContext } from './messageContext';
import { MessageText } from './MessageText';

/** Data for the simplified version of a message. Undefined if its height isn't known in advance. */
export function selectPassingMessage(state: RootState, row: ChatMessageRowProps & { width: number }) {
  const message = selectMessages(state).get(row.messageId);
  // An empty list of attachments passes, because its length of 0 counts as false.
  if (!message || message.type === MESSAGE_TYPE_SYSTEM || !isShared(message.status) || message.attachments?.length)
    return undefined;
  const { ownerId, ownerName, text, targetMessageId, repliedThreadId } = message;
  // A reply to the root of its thread isn't a quotation. With the thread "r", the target "r" gives
  // false and the target "m" gives true.
  const isQuoting = repliedThreadId && targetMessageId && targetMessageId !== repliedThreadId;
  const context = selectMessageContext(state, { ...row, message });
  const { userId, fontSizeMultiplier } = context;
  // A quotation or a visible topic would add height that isn't drawn here.
  if (isQuoting || (context.topicInfo && !row.topicHidden)) return undefined;
  // The default applies when frameOf names no colour, as textColorOn and the frame both need one.
  const { isReply, backgroundColor = IN_MESSAGE_BUBBLE_COLOR, messageWidth } = frameOf(message, { ...row, userId });
  // The messages of others never get this button, whatever the row says. The value is passed to
  // roomForButtons after the spread of row, so that it replaces the row's own.
  const mergeThreadButtonHidden = row.mergeThreadButtonHidden || ownerId !== userId;
  return {
    name: selectShownName(state, ownerId, ownerName),
    search: describeSearch(context.ownerSex, context.ownerInterestedSex),
    text,
    color: textColorOn(backgroundColor),
    maxWidth: textWidthIn(messageWidth),
    fontSizeMultiplier,
    isReply,
    frame: [madeOnce({ backgroundColor }), roomForButtons({ ...row, ...context, repliedThreadId, mergeThreadButtonHidden })],
  };
}

/**
 * Derived from the selector's result, so a field added there becomes a prop here.
 */
type PassingMessageProps = NonNullable<ReturnType<typeof selectPassingMessage>> & { style?: StyleProp<ViewStyle> };

/** Simplified version of a message for fast scrolling: only its text and background. */
export function PassingMessage({
  name,
  search,
  text,
  color,
  maxWidth,
  fontSizeMultiplier,
  isReply,
  frame,
  style,
}: PassingMessageProps) {
  // Made once for two places: beside the avatar on its own, or stacked above the search line when
  // there is one.
  const namePart = (
    <Text numberOfLines={2} style={[nameStyleOf(color, fontSizeMultiplier), NAMES]}>
      {name}
    </Text>
  );
  // The avatar is just an empty outlined circle, so no picture has to load. The caller's style
  // comes last and wins over the frame.
  return (
    <View style={[styles.bubble, isReply && styles.reply, frame, style]}>
      <View style={[OWNER_LINE, WITH_OPTIONS]}>
        <View style={[styles.avatar, isReply && styles.outerAvatar]} />
        {search ? (
          <View style={NAMES}>
            {namePart}
            <Text style={searchStyleOf(color, fontSizeMultiplier)}>{search}</Text>
          </View>
        ) : (
          namePart
        )}
      </View>
      {text ? <MessageText {...{ text, color, maxWidth, fontSizeMultiplier }} placeStyle={TEXT_PLACE} /> : null}
    </View>
  );
}

/**
 * A reply moves right by AVATAR_SIZE + MARGIN_H and its avatar moves left by the same amount, so
 * the avatar stands where the bubble would otherwise begin.
 */
const styles = StyleSheet.create({
  bubble: { alignSelf: 'flex-start', marginBottom: ACTIONS_HEIGHT, borderRadius: BORDER_RADIUS_MEDIUM },
  reply: { marginLeft: AVATAR_SIZE + MARGIN_H },
  avatar: {
    width: AVATAR_SIZE,
    height: AVATAR_SIZE,
    borderRadius: AVATAR_SIZE,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: BORDER,
  },
  outerAvatar: { position: 'absolute', left: -AVATAR_SIZE - MARGIN_H, top: 0 },
});
