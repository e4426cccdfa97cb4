/*
 * Draws the pictures of several people in one of two layouts. The list shows the first few in a
 * row, each inside a coloured ring, followed by the number of people left out. The square shows up
 * to three pictures and a disc with a number, or one plain picture if there are fewer than two
 * ids. AvatarGroup picks the layout and passes on the remaining props; each layout reads those
 * that it knows.
 */
import { memo } from 'react';
import { StyleSheet, Text, View, type StyleProp, type TextStyle, type ViewStyle } from 'react-native';
import { TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { FLATTEN_STYLES, FONT_WEIGHT_300_STYLE } from 'common-components/theme/styles';
import { UserAvatar } from './UserAvatar';

interface GroupProps {
  ids: readonly string[];
  avatarSize?: number;
  plusTextStyle?: StyleProp<TextStyle>;
  style?: StyleProp<ViewStyle>;
}

interface AvatarListProps extends GroupProps {
  /** Most pictures to draw. The others are replaced by a number. */
  numberOfAvatars?: number;
  /** How much each picture covers the previous one. A negative value leaves a gap. */
  overlapSize?: number;
  outerThick?: number;
  outerColor?: string;
  listPlusColor?: string;
  /**
   * Handed to each picture of the list; the square does not use it.
   */
  changeKey?: string | number;
}

interface AvatarSquareProps extends GroupProps {
  circlePlusColor?: string;
  backgroundColor?: string;
  /** Used as third person if there are only two. */
  backupId?: string;
}

/**
 * Accepts the props of both layouts, so a caller may set some that have no effect in the chosen
 * one.
 */
interface AvatarGroupProps extends AvatarListProps, AvatarSquareProps {
  layoutType?: 'list' | 'circle';
}

function AvatarList({
  ids,
  avatarSize = 24,
  numberOfAvatars = 3,
  overlapSize = 0,
  outerThick = 2,
  outerColor = 'white',
  listPlusColor = TEXT_BLACK_SECONDARY,
  plusTextStyle = styles.count,
  changeKey,
  style,
}: AvatarListProps) {
  // The ring is taken from the inside: with the defaults, 24 - 2 * 2 leaves a picture of 20, and
  // the cell stays 24 wide.
  const innerSize = avatarSize - 2 * outerThick;
  // A radius as large as the side is more than half of it, which makes the cell a circle.
  const cell = { width: avatarSize, height: avatarSize, borderRadius: avatarSize, backgroundColor: outerColor };
  // Five ids with a limit of 3 show "+2". With three ids or fewer the result is 0 or negative, and
  // no number is drawn.
  const restCount = ids.length - numberOfAvatars;
  return (
    <View style={[styles.list, style]}>
      {ids.slice(0, numberOfAvatars).map((id, index) => (
        <View key={id} style={[styles.cell, cell, index > 0 && { marginLeft: -overlapSize }]}>
          <UserAvatar userId={id} size={innerSize} changeKey={changeKey} />
        </View>
      ))}
      {restCount > 0 ? (
        <Text style={[plusTextStyle, { fontSize: 0.8 * innerSize, color: listPlusColor, marginLeft: 3 }]}>+{restCount}</Text>
      ) : null}
    </View>
  );
}

/**
 * The number in the disc counts one person more than the ids, so three ids show 4. backupId fills
 * the third place only if there is no third id.
 */
function AvatarSquare({
  ids,
  avatarSize = 24,
  circlePlusColor = 'rgba(255,255,255,0.87)',
  backgroundColor = '#6e0078',
  plusTextStyle = styles.count,
  backupId,
  style,
}: AvatarSquareProps) {
  // An empty list also ends up here and passes an undefined id to UserAvatar.
  if (ids.length < 2) {
    return (
      <View style={style}>
        <UserAvatar userId={ids[0]} size={avatarSize} />
      </View>
    );
  }
  // One less than half, so that a gap remains between the pictures: a size of 24 gives two
  // pictures of 11 with 2 between them.
  const size = avatarSize / 2 - 1;
  return (
    <View style={[style, { width: avatarSize, height: avatarSize }]}>
      <View style={styles.squareRow}>
        <UserAvatar userId={ids[0]} size={size} />
        <UserAvatar userId={ids[1]} size={size} />
      </View>
      <View style={styles.squareRow}>
        <UserAvatar userId={ids[2] ?? backupId} size={size} />
        <View style={[styles.cell, { width: size, height: size, borderRadius: size, backgroundColor }]}>
          <Text style={[plusTextStyle, { fontSize: (avatarSize / 2) * 0.6, color: circlePlusColor }]}>{ids.length + 1}</Text>
        </View>
      </View>
    </View>
  );
}

/**
 * The pictures of several people: in a row, or in a small square with three pictures and a number, which is one higher
 * than the number of ids.
 */
export const AvatarGroup = memo(function AvatarGroup({ layoutType = 'list', ...props }: AvatarGroupProps) {
  // memo compares the ids by reference. A list changed in place is not redrawn, and a new array on
  // each render makes memo useless.
  return layoutType === 'circle' ? <AvatarSquare {...props} /> : <AvatarList {...props} />;
});

const styles = StyleSheet.create({
  list: { flexDirection: 'row', alignItems: 'center' },
  cell: { ...FLATTEN_STYLES.centerAllContainer, overflow: 'hidden' },
  squareRow: { flex: 1, flexDirection: 'row', justifyContent: 'space-between' },
  count: { fontSize: 12, letterSpacing: 0.4, ...FONT_WEIGHT_300_STYLE },
});
