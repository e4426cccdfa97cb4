/*
 * Looks up a chat topic by its id in the Redux store and draws its title, either as bare text or
 * as a coloured label with an icon and optional children. The store provides title and colour, and
 * the props decide which colour goes to the background and which to the content.
 */
import type { Map } from 'immutable';
import type { ReactNode } from 'react';
import { StyleSheet, Text, View, type StyleProp, type TextStyle, type ViewStyle } from 'react-native';
import { useSelector } from 'react-redux';
import { AppIcon } from 'common-components/icons/AppIcon';
import { MARGIN_H } from 'common-components/theme/dimensions';
import { CENTER_ALL_CONTAINER, ONE_LINE_TEXT } from 'common-components/theme/styles';
import type { ChatTopic } from 'zelto-app-base/model/records';
import { toInlineText } from 'zelto-app-base/model/text';

interface TopicLabelProps {
  id: string;
  /** "text" shows only the title. */
  appearance?: 'default' | 'text';
  /** On a transparent background, in the topic's colour. */
  reverse?: boolean;
  /** The topic's own colour by default. */
  tintColor?: string;
  /** Colour of icon and title on the topic's colour. */
  backgroundColor?: string;
  iconHidden?: boolean;
  iconName?: 'tags' | 'create-tags';
  iconSize?: number;
  fontSize?: number;
  /**
   * Goes to the title for "text", where colour and font size are overridden, and otherwise to the
   * container, where it comes last and wins.
   */
  style?: StyleProp<TextStyle>;
  childrenContainerStyle?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

interface TopicsState {
  conversationState?: { topics: Map<string, ChatTopic> };
}

/** The title of a chat topic. Draws nothing if it has none. */
export function TopicLabel({
  id,
  appearance = 'default',
  reverse = false,
  tintColor,
  backgroundColor = 'white',
  iconHidden = false,
  iconName = 'tags',
  iconSize = 25,
  fontSize = 16,
  style,
  childrenContainerStyle = CENTER_ALL_CONTAINER,
  children,
}: TopicLabelProps) {
  // Selects a single topic, so changes to other topics don't redraw the label. Both the state and
  // the topic may be absent.
  const topic = useSelector((state: TopicsState) => state.conversationState?.topics.get(id));
  if (!topic?.title) return null;
  const title = toInlineText(topic.title);
  const tint = tintColor ?? topic.color;
  // Icon and title share this colour. Without `reverse` it is backgroundColor, also for "text",
  // where no background is drawn.
  const color = reverse ? tint : backgroundColor;
  if (appearance === 'text') {
    return (
      <Text style={[style, styles.text, { color, fontSize }, ONE_LINE_TEXT]} numberOfLines={1}>
        {title}
      </Text>
    );
  }
  return (
    <View style={[styles.label, { backgroundColor: reverse ? 'transparent' : tint }, style]}>
      <View style={styles.content}>
        {iconHidden ? null : <AppIcon name={iconName} size={iconSize} color={color} style={styles.icon} />}
        <Text style={[styles.text, styles.title, { color, fontSize }, ONE_LINE_TEXT]} numberOfLines={1}>
          {title}
        </Text>
      </View>
      {children ? <View style={childrenContainerStyle}>{children}</View> : null}
    </View>
  );
}

/**
 * The content takes all the free width, which moves the children to the right edge and makes long
 * titles end before them.
 */
const styles = StyleSheet.create({
  label: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  content: { flex: 1, flexDirection: 'row', alignItems: 'center' },
  icon: { marginRight: MARGIN_H / 2 },
  text: { textAlign: 'left' },
  title: { flex: 1 },
});
