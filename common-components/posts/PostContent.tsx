import { StyleSheet, View } from 'react-native';
import { RichContentText } from 'common-components/richText/RichContentText';
import { TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { MARGIN_V } from 'common-components/theme/dimensions';
import type { PostInfo } from 'zelto-app-base/model/records';
import { isBlank } from 'zelto-app-base/model/text';
import type { FeedInfoProps } from './FeedInfo';

interface PostContentProps extends FeedInfoProps {
  post: PostInfo;
  /** Of the element with the text. */
  textId: string;
  onTextPress?(): void;
}

/** What a post tells. */
export function PostContent({ post: { description }, descriptionHidden, textId, onTextPress }: PostContentProps) {
  if (descriptionHidden || isBlank(description)) return null;
  return (
    <View id={textId} style={styles.text}>
      <RichContentText content={description} style={styles.plain} onPress={onTextPress} />
    </View>
  );
}

const styles = StyleSheet.create({
  text: { paddingHorizontal: 12, paddingBottom: MARGIN_V },
  plain: { color: TEXT_BLACK_SECONDARY, lineHeight: 24 },
});
