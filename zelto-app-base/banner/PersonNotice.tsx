/*
 * Lays out a banner about a person: avatar, lines of text and an optional picture in one touchable
 * row. The chat and comment banners fill it with their own title and second line.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { UserAvatar } from 'common-components/people/UserAvatar';
import { PRIMARY_DARK } from 'common-components/theme/colors';
import { BODY1_TEXT, FLATTEN_STYLES, ONE_LINE_TEXT } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { BANNER_CONTENT, PICTURE_SIZE } from './styles';

interface PersonNoticeProps {
  userId?: string;
  title?: string | null;
  /** The line below the title. */
  children?: ReactNode;
  /** A small picture at the end. */
  thumbnail?: ReactNode;
  /**
   * Called for a touch anywhere in the row and without arguments, so the caller adds the ids
   * itself.
   */
  onPress(): void;
}

/** A person's picture beside a text about what they did. */
export function PersonNotice({ userId, title, children, thumbnail, onPress }: PersonNoticeProps) {
  // The title's line is drawn even when the title is empty. The chat banner's test finds the parts
  // by their order here.
  return (
    <Touchable style={[BANNER_CONTENT, styles.row]} hitSlop={null} onPress={onPress}>
      <View style={styles.picture}>
        <UserAvatar userId={userId} size={PICTURE_SIZE} />
      </View>
      <View style={thumbnail ? styles.shortLines : styles.lines}>
        <Text style={[BODY1_TEXT, styles.title, ONE_LINE_TEXT]} numberOfLines={1}>
          {title}
        </Text>
        {children}
      </View>
      {thumbnail ? <View style={styles.picture}>{thumbnail}</View> : null}
    </Touchable>
  );
}

/**
 * The avatar takes a quarter of the row either way: the shares are 1 to 3 without a thumbnail and
 * 1 to 2 to 1 with one. A row 360 wide is split into 90 and 270, or into 90, 180 and 90.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center' },
  picture: { ...FLATTEN_STYLES.centerAllContainer, flex: 1 },
  lines: { flex: 3, paddingRight: 12 },
  shortLines: { flex: 2 },
  title: { color: PRIMARY_DARK },
});
