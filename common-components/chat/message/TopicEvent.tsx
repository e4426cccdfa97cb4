/*
 * Draws an event about a topic as a sentence that names who caused it, followed by the topic's
 * title as a coloured label. After a change, the old label and a linking text come before the new
 * label. `tell` chooses the sentence and at the same time decides whether the data suffices, so
 * without a sentence nothing is drawn. `SystemMessage` hands over each code for which it has no
 * look or sentence, so unknown codes arrive here too.
 */
import { StyleSheet, Text, View } from 'react-native';
import { RichContentText } from 'common-components/richText/RichContentText';
import { BADGE_COLOR, noteColor, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { BORDER_RADIUS_HUGE, MARGIN_H, MARGIN_V } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, FONT_WEIGHT_300_ITALIC_STYLE, ONE_LINE_TEXT } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { getOpositeColor } from 'zelto-app-base/model/colors';
import {
  MESSAGE_SYSTEM_CHANGE_TOPIC_TITLE,
  MESSAGE_SYSTEM_CREATED_TOPIC,
  MESSAGE_SYSTEM_DELETED_TOPIC,
} from 'zelto-app-base/model/messages';
import { encodePeopleTag } from 'zelto-app-base/model/peopleTags';
import { toInlineText } from 'zelto-app-base/model/text';
import { commonSentences } from 'zelto-app-base/strings/common';
import type { SystemMessageData, SystemMessageProps } from './SystemMessage';

/**
 * Without a title the label colours are left out, so a deleted topic whose title is missing leaves
 * no coloured spot.
 */
function Title({ title, color = TEXT_BLACK_SECONDARY }: { title?: string; color?: string }) {
  const label = { color: getOpositeColor(color, 'white', 'black', 'white'), backgroundColor: color };
  return (
    <Text numberOfLines={1} style={[styles.title, title ? label : null, ONE_LINE_TEXT]}>
      {toInlineText(title)}
    </Text>
  );
}

/**
 * Keys of `commonSentences`, which the component uses to look up the text.
 */
type Sentence = 'someOneChangedTopicColor' | 'someOneChangedTopicTitle' | 'someOneCreateTopic' | 'someOneDeleteTopic';

/** The sentence about a topic event. Undefined if any data is missing. */
function tell(code: string | undefined, data: SystemMessageData): Sentence | undefined {
  const { owner, topicId, title, color, oldTitle, oldColor } = data;
  // Required for every code. The press handler below relies on it when it uses `data.topicId!`.
  // Empty strings count as missing.
  if (!owner || !topicId) return undefined;
  switch (code) {
    case MESSAGE_SYSTEM_CHANGE_TOPIC_TITLE:
      // Both labels are drawn, so the old and the new values are all needed.
      if (!oldTitle || !oldColor || !title || !color) return undefined;
      // Food in #1E88E5 becoming Food in #EF5350 is a change of colour. Eat becoming Food is a
      // change of title, even if the colour changed as well.
      return oldTitle === title && oldColor !== color ? 'someOneChangedTopicColor' : 'someOneChangedTopicTitle';
    case MESSAGE_SYSTEM_CREATED_TOPIC:
      return title && color ? 'someOneCreateTopic' : undefined;
    case MESSAGE_SYSTEM_DELETED_TOPIC:
      // The title may be missing here, because the sentence makes sense without it.
      return 'someOneDeleteTopic';
    default:
      return undefined;
  }
}

/** A topic that was created, changed or deleted. A press opens it unless it was deleted. */
export function TopicEvent({ code, data = {}, style, onTopicPress }: Omit<SystemMessageProps, 'textStyle'>) {
  // Absent data becomes an empty object, in which `tell` finds no owner, so the result is null.
  const sentence = tell(code, data);
  if (!sentence) return null;
  const isDeleted = code === MESSAGE_SYSTEM_DELETED_TOPIC;
  const content = (
    <>
      <RichContentText
        content={commonSentences.formatString(commonSentences[sentence], encodePeopleTag({ id: data.owner }))}
        style={[styles.text, isDeleted && styles.deletion]}
      />
      {code === MESSAGE_SYSTEM_CHANGE_TOPIC_TITLE ? (
        <>
          <Title title={data.oldTitle} color={data.oldColor} />
          <Text style={[styles.text, styles.between]}>{commonSentences.becomeTopic}</Text>
        </>
      ) : null}
      <Title title={data.title} color={data.color} />
    </>
  );
  // Without a callback the card is a plain view too, so it doesn't look pressable to screen
  // readers.
  if (isDeleted || !onTopicPress) return <View style={[styles.card, style]}>{content}</View>;
  return (
    // "group" instead of "button", because it contains another link
    <Touchable
      role="group"
      accessibilityLabel={toInlineText(data.title)}
      data={data.topicId!}
      style={[styles.card, style]}
      onPress={onTopicPress}
    >
      {content}
    </Touchable>
  );
}

/**
 * `deletion` must follow `text` in the style list, because the later colour wins. The card aligns
 * its children to the start, and `alignSelf` centres the labels and the linking text against that.
 */
const styles = StyleSheet.create({
  card: { alignItems: 'flex-start', gap: MARGIN_V / 4 },
  text: { ...FLATTEN_STYLES.captionText, ...FONT_WEIGHT_300_ITALIC_STYLE, color: noteColor() },
  deletion: { color: BADGE_COLOR },
  between: { alignSelf: 'center' },
  title: {
    alignSelf: 'center',
    maxWidth: '100%',
    paddingHorizontal: MARGIN_H,
    borderRadius: BORDER_RADIUS_HUGE,
    fontSize: 12,
    lineHeight: 20,
    textAlign: 'center',
  },
});
