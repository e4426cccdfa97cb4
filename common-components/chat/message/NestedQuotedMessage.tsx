/*
 * Draws the message that a reply refers to, in a reduced form. The outer component gets it by id
 * through useMessage and shows a spinner until it is there, then Quotation takes over. Quotation
 * tests for deletion, attachments and text in that order, and the first match alone decides what
 * is drawn. The padded forms leave QUOTE_OVERLAP free at the bottom, so that the covering reply
 * hides no words.
 */
import { memo } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { MediaCollage } from 'common-components/posts/MediaCollage';
import { useAppSelector } from 'common-components/registries';
import { TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { MARGIN_H, MARGIN_V } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { MESSAGE_STATUS_REVOKE } from 'zelto-app-base/model/messages';
import type { ChatMessage } from 'zelto-app-base/model/records';
import { commonLabels, commonSentences } from 'zelto-app-base/strings/common';
import { attachmentOf } from './attachmentOf';
import { MessageText } from './MessageText';
import { useMessage } from './useMessage';

interface NestedQuotedMessageProps {
  id: string;
  /** Id of the media player; defaults to the message id. */
  playerId?: string;
  routeKey?: string;
  /** The available width. */
  messageWidth: number;
}

/** How much of the quoted message is covered by the reply. */
export const QUOTE_OVERLAP = 16;

/**
 * Maps the kind of attachment to a key of commonLabels. A post has no label and so draws nothing;
 * media is missing because it returns its collage earlier.
 */
const LABELS = { voice: 'voice', sticker: 'sticker', link: 'link', post: undefined } as const;

function Quotation({ message, ...props }: NestedQuotedMessageProps & { message: ChatMessage }) {
  const { id, playerId = id, routeKey, messageWidth } = props;
  const fontSizeMultiplier = useAppSelector('selectFontSizeMultiplier');
  // The two margins match the horizontal padding of styles.text. A message width of 300 leaves 274
  // minus both margins.
  const maxWidth = messageWidth - 26 - 2 * MARGIN_H;
  const fontSize = FLATTEN_STYLES.body1Text.fontSize! * fontSizeMultiplier;
  // Comes first so that a deleted message shows the notice even if its record still holds a text
  // or attachments.
  if (message.status === MESSAGE_STATUS_REVOKE) {
    return (
      <Text numberOfLines={3} style={[styles.text, styles.deleted, { fontSize, maxWidth }]}>
        {commonSentences.messageDeleted}
      </Text>
    );
  }
  // Both ways out of this block return, so the text of a message with attachments isn't drawn: a
  // picture with the text "Hi" shows the picture alone.
  if (message.attachments?.length) {
    const shown = attachmentOf(message);
    if (shown?.kind === 'media') {
      return (
        <MediaCollage
          medias={shown.medias}
          playerId={playerId}
          routeKey={routeKey}
          showLoading
          style={{ width: messageWidth / 3 }}
        />
      );
    }
    // An attachment that attachmentOf has no kind for gives no label either, and the box stays
    // empty.
    const label = shown && LABELS[shown.kind];
    return label ? <Text style={[styles.text, styles.label]}>{commonLabels[label]}</Text> : null;
  }
  if (!message.text) return null;
  return (
    <View style={styles.text}>
      <MessageText
        text={message.text}
        color="white"
        maxWidth={maxWidth}
        fontSizeMultiplier={fontSizeMultiplier}
        numberOfLines={3}
      />
    </View>
  );
}

/** The message that a reply answers, faded behind it. */
export const NestedQuotedMessage = memo(function NestedQuotedMessage(props: NestedQuotedMessageProps) {
  // Loading starts here when the store lacks the message, and the component draws again once it
  // arrives.
  const message = useMessage(props.id);
  return (
    <View style={styles.box}>
      {message ? (
        <Quotation {...props} message={message} />
      ) : (
        <ActivityIndicator color={TEXT_BLACK_SECONDARY} style={styles.text} />
      )}
    </View>
  );
});

const styles = StyleSheet.create({
  box: { minWidth: 50 },
  text: { paddingHorizontal: MARGIN_H, paddingTop: MARGIN_V / 2, paddingBottom: QUOTE_OVERLAP + MARGIN_V },
  deleted: { ...FLATTEN_STYLES.body1Text, color: 'white', textDecorationLine: 'line-through' },
  label: { ...FLATTEN_STYLES.subtitle1Text, color: 'white', fontStyle: 'italic' },
});
