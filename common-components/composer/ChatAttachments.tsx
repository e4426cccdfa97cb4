/*
 * Draws the strip above the chat field that tells what the next message belongs to: a quoted
 * message or a topic. Both variants fill the same row and leave the close button to their caller,
 * which owns the state behind the strip. Nothing here changes a form or the store.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { QuotedMessage } from 'common-components/chat/message/QuotedMessage';
import { Ionicons } from 'common-components/icons/iconSets';
import { noteColor, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { MARGIN_H, MARGIN_V } from 'common-components/theme/dimensions';
import { CAPTION_TEXT } from 'common-components/theme/styles';
import { TopicLabel } from 'common-components/topics/TopicLabel';
import { Touchable } from 'common-components/touch/Touchable';
import { commonHints, commonLabels } from 'zelto-app-base/strings/common';

/** Shows where the next message will be sent to, with a button to cancel. */
function Place({ children, onClose }: { children: ReactNode; onClose(): void }) {
  return (
    <View style={styles.place}>
      <View style={styles.content}>{children}</View>
      <Touchable accessibilityLabel={commonLabels.close} onPress={onClose}>
        <Ionicons name="ios-close-circle-outline" size={20} color={TEXT_BLACK_SECONDARY} />
      </Touchable>
    </View>
  );
}

/**
 * The caller passes the tint, because the theme may come from the conversation, the topic or a
 * prop of the input bar.
 */
interface AnsweredMessageProps {
  id: string;
  tintColor: string;
  onClose(): void;
}

export function AnsweredMessage({ id, tintColor, onClose }: AnsweredMessageProps) {
  return (
    <Place onClose={onClose}>
      <QuotedMessage id={id} tintColor={tintColor} prefixText={commonLabels.reply} />
    </Place>
  );
}

/**
 * Unlike a quoted message, the topic is given by id alone and takes no tint from the caller.
 */
export function DiscussedTopic({ topicId, onClose }: { topicId: string; onClose(): void }) {
  return (
    <Place onClose={onClose}>
      <Text style={[CAPTION_TEXT, styles.caption]}>{commonHints.discussingInTopic}</Text>
      <TopicLabel id={topicId} reverse iconSize={15} fontSize={13} />
    </Place>
  );
}

/**
 * The content takes the remaining width, which keeps the close button at the end of the row
 * however short the text is.
 */
const styles = StyleSheet.create({
  place: { flexDirection: 'row', alignItems: 'center', gap: MARGIN_H, marginTop: MARGIN_V, marginHorizontal: 1.5 * MARGIN_H },
  content: { flex: 1 },
  caption: { color: noteColor(), fontStyle: 'italic', fontWeight: '300' },
});
