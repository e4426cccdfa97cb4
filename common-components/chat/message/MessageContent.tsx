/*
 * Draws the body of a message: its attachment first, then its text, either of which may be absent.
 * The raw attachments are reduced to one drawable kind for MessageAttachment, and the text goes to
 * MessageText. textWidthIn and TEXT_PLACE are exported because PassingMessage must lay out its
 * text with the same numbers.
 */
import { memo, useMemo } from 'react';
import { StyleSheet } from 'react-native';
import { MARGIN_H, MARGIN_V } from 'common-components/theme/dimensions';
import { attachmentOf } from './attachmentOf';
import type { ChatMessageBubbleProps } from './ChatMessageBubble';
import { MessageAttachment } from './MessageAttachment';
import { MessageText } from './MessageText';

type Shown = Pick<
  ChatMessageBubbleProps,
  | 'id'
  | 'text'
  | 'attachments'
  | 'uploadProgress'
  | 'messageWidth'
  | 'fontSizeMultiplier'
  | 'playerId'
  | 'routeKey'
  | 'onOptionButtonPress'
>;

/** Text and attachment of a message. */
export const MessageContent = memo(function MessageContent({ color, ...message }: Shown & { color: string }) {
  const { id, text, attachments, messageWidth, onOptionButtonPress } = message;
  // Worked out again only when the array is replaced, so attachments must not be changed in place.
  const shown = useMemo(() => attachmentOf({ attachments }), [attachments]);
  // Without a playerId, a post plays under its feedId and other attachments under the message id.
  return (
    <>
      {shown ? (
        <MessageAttachment
          shown={shown}
          playerId={message.playerId ?? (shown.kind === 'post' ? shown.attachment.feedId : id)}
          routeKey={message.routeKey}
          messageWidth={messageWidth}
          uploadProgress={message.uploadProgress}
          onLongPress={onOptionButtonPress && (() => onOptionButtonPress(id))}
        />
      ) : null}
      {text ? (
        <MessageText
          text={text}
          color={color}
          maxWidth={textWidthIn(messageWidth)}
          fontSizeMultiplier={message.fontSizeMultiplier}
          placeStyle={TEXT_PLACE}
        />
      ) : null}
    </>
  );
});

export const textWidthIn = (messageWidth: number) => messageWidth - 26 - 4 * MARGIN_H;

export const { TEXT_PLACE } = StyleSheet.create({
  TEXT_PLACE: { marginHorizontal: MARGIN_H, marginTop: MARGIN_V / 2, marginBottom: MARGIN_V },
});
