import { memo, useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import { MARGIN_H, MARGIN_V } from 'common-components/theme/dimensions';
import { attachmentOf } from './attachmentOf';
import type { ChatMessageBubbleProps } from './ChatMessageBubble';
import { MessageAttachment } from './MessageAttachment';
import { MessageText } from './MessageText';

type Shown = Pick<
  ChatMessageBubbleProps,
  'id' | 'text' | 'attachments' | 'uploadProgress' | 'messageWidth' | 'fontSizeMultiplier' | 'playerId' | 'routeKey' | 'onOptionButtonPress'
>;

/** What somebody has said and shown. */
export const MessageContent = memo(function MessageContent({ color, ...message }: Shown & { color: string }) {
  const { id, text, attachments, messageWidth, onOptionButtonPress } = message;
  const shown = useMemo(() => attachmentOf({ attachments }), [attachments]);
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
        <View style={styles.text}>
          <MessageText
            text={text}
            color={color}
            maxWidth={messageWidth - 26 - 4 * MARGIN_H}
            fontSizeMultiplier={message.fontSizeMultiplier}
          />
        </View>
      ) : null}
    </>
  );
});

const styles = StyleSheet.create({ text: { paddingHorizontal: MARGIN_H, paddingTop: MARGIN_V / 2, paddingBottom: MARGIN_V } });
