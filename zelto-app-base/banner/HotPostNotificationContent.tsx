/*
 * Draws the banner for a recommended post: one line of title above at most two lines of text,
 * without an avatar. The whole area is one touch target that passes on the post's id.
 */
import { StyleSheet, Text } from 'react-native';
import { RichContentText } from 'common-components/richText/RichContentText';
import { TEXT_BLACK_PRIMARY, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { STATUS_BAR_HEIGHT } from 'common-components/theme/dimensions';
import { H6_TEXT, ONE_LINE_TEXT } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import type { NOTIFICATION_ACTION_HOT_FEED } from 'zelto-app-base/model/notifications';
import { toInlineText } from 'zelto-app-base/model/text';
import type { TopNotificationFields } from './operations';
import { BANNER_CONTENT } from './styles';

/**
 * Looked up by the notification's action, so these props follow the fields declared for it in
 * `operations`.
 */
type HotPost = TopNotificationFields[typeof NOTIFICATION_ACTION_HOT_FEED];

interface HotPostNotificationContentProps extends HotPost {
  /**
   * The id may be missing from the notification, so the receiver has to handle undefined.
   */
  onPress(threadId?: string): void;
}

/** A post that the service recommends. */
export function HotPostNotificationContent({ threadId, title, body, onPress }: HotPostNotificationContentProps) {
  return (
    <Touchable style={[BANNER_CONTENT, styles.post]} hitSlop={null} onPress={() => onPress(threadId)}>
      <Text style={[H6_TEXT, styles.title, ONE_LINE_TEXT]} numberOfLines={1}>
        {toInlineText(title)}
      </Text>
      <RichContentText content={body} style={styles.body} numberOfLines={2} disabled />
    </Touchable>
  );
}

/**
 * The top padding adds 8 to the height of the status bar, so the title starts below it: a bar of
 * 24 gives 32. `post` comes after `BANNER_CONTENT` in the style list, so its values win.
 */
const styles = StyleSheet.create({
  post: { paddingTop: STATUS_BAR_HEIGHT + 8, paddingHorizontal: 8, alignItems: 'flex-start' },
  title: { color: TEXT_BLACK_PRIMARY },
  body: { color: TEXT_BLACK_SECONDARY },
});
