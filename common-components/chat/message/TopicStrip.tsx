/*
 * Draws a tag icon and a one-line title on a strip in the topic's colour, and passes the topic's
 * id to `onTopicPress` when pressed.
 */
import { StyleSheet, Text } from 'react-native';
import { AppIcon } from 'common-components/icons/AppIcon';
import { TEXT_BLACK_PRIMARY } from 'common-components/theme/colors';
import { MARGIN_H } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, ONE_LINE_TEXT } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { getOpositeColor } from 'zelto-app-base/model/colors';
import type { ChatTopic } from 'zelto-app-base/model/records';
import { toInlineText } from 'zelto-app-base/model/text';

interface TopicStripProps {
  topicInfo: ChatTopic;
  tintColor?: string;
  fontSizeMultiplier?: number;
  onTopicPress?(topicId: string): void;
}

/** The topic of a message. A press opens it. */
export function TopicStrip({ topicInfo, tintColor = TEXT_BLACK_PRIMARY, fontSizeMultiplier = 1, onTopicPress }: TopicStripProps) {
  // Derived from the background and used for both icon and title, so the two match on any tint.
  const color = getOpositeColor(tintColor, 'white', 'black', 'black');
  // Only the text is scaled. With a multiplier of 1.5 the title is half as large again, while the
  // icon stays at 13; the strip has a minimum height, not a fixed one, so it can grow.
  const fontSize = FLATTEN_STYLES.captionText.fontSize! * fontSizeMultiplier;
  return (
    <Touchable data={topicInfo.id} style={[styles.strip, { backgroundColor: tintColor }]} onPress={onTopicPress}>
      <AppIcon name="tags" size={13} color={color} />
      <Text numberOfLines={1} style={[styles.title, { color, fontSize }, ONE_LINE_TEXT]}>
        {toInlineText(topicInfo.title)}
      </Text>
    </Touchable>
  );
}

/**
 * `flexShrink` lets a long title give way within the row instead of running past its end.
 */
const styles = StyleSheet.create({
  strip: { flexDirection: 'row', alignItems: 'center', gap: MARGIN_H / 2, minHeight: 26, paddingHorizontal: MARGIN_H },
  title: { ...FLATTEN_STYLES.captionText, flexShrink: 1 },
});
