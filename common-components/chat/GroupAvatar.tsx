import { memo, useState } from 'react';
import { StyleSheet, Text, View, type StyleProp, type TextStyle, type ViewStyle } from 'react-native';
import { Ionicons } from 'common-components/icons/iconSets';
import { PRIMARY } from 'common-components/theme/colors';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { useSpareMoment } from 'platform/idle';
import type { PictureSource } from 'platform/images';
import { Avatar } from 'platform/kit';
import { getGroupAvatarUrl } from 'zelto-app-base/model/addresses';
import { shortenNumber } from 'zelto-app-base/model/numbers';

export interface GroupAvatarProps {
  /** The conversation whose picture is shown. */
  groupId?: string;
  /** Wins over the conversation's own picture. */
  uri?: string | null;
  size?: number;
  /** A new one loads the conversation's picture anew. Any text will do, such as where the service keeps the picture. */
  changeKey?: string | number;
  token?: string | null;
  /** Stands in the corner in place of the sign for a group. */
  memberCount?: number;
  groupIconHidden?: boolean;
  /** Its initials stand in for a missing picture. */
  name?: string | null;
  labelColor?: string;
  backgroundColor?: string;
  ribbonLabel?: string;
  ribbonStyle?: StyleProp<ViewStyle>;
  ribbonLabelStyle?: StyleProp<TextStyle>;
  style?: StyleProp<ViewStyle>;
  onPress?(groupId: string | undefined): void;
}

type Pictured = Required<Pick<GroupAvatarProps, 'size'>> &
  Pick<GroupAvatarProps, 'uri' | 'groupId' | 'token' | 'changeKey'>;

function createSource({ uri, groupId, token, size, changeKey }: Pictured): PictureSource | undefined {
  const frame = { width: size - 4, height: size - 4 };
  // the phone's gallery can't be read by address
  if (uri) return /^(?:assets-library|content):\/\//.test(uri) ? undefined : { uri, ...frame };
  if (!groupId) return undefined;
  const headers = token ? { 'X-ACCESS-TOKEN': token } : undefined;
  return { uri: getGroupAvatarUrl(groupId, size, changeKey ? encodeURIComponent(changeKey) : undefined), ...frame, headers };
}

/** Another size or token alone doesn't load the picture again. */
function useSource(pictured: Pictured): PictureSource | undefined {
  const { uri, groupId, changeKey } = pictured;
  const key = uri ? `address ${uri}` : `group ${groupId} ${changeKey}`;
  const [shown, setShown] = useState(() => ({ key, source: createSource(pictured) }));
  if (shown.key !== key) setShown({ key, source: createSource(pictured) });
  return shown.source;
}

/** Of the first and the last word. */
function initialsOf(name: string | null | undefined): string {
  const words = name?.trim().split(/\s+/u) ?? [];
  return [words[0], words.length > 1 ? words.at(-1) : undefined]
    .map((word) => Array.from(word ?? '')[0] ?? '')
    .join('')
    .toUpperCase();
}

const COUNT_FONT_SIZES = [18, 14];

function CornerBadge({ size, memberCount = 0 }: { size: number; memberCount?: number }) {
  const label = memberCount > 0 ? shortenNumber(memberCount) : '';
  return (
    <View style={[styles.corner, { width: size, height: size, borderRadius: size }]}>
      {label ? (
        <Text numberOfLines={1} style={[styles.count, { fontSize: COUNT_FONT_SIZES[label.length - 1] ?? 10 }]}>
          {label}
        </Text>
      ) : (
        <Ionicons name="ios-people" size={0.8 * size} color="white" />
      )}
    </View>
  );
}

/** The picture of a group or a room, marked as that of several people. */
export const GroupAvatar = memo(function GroupAvatar(props: GroupAvatarProps) {
  const { groupId, uri, size = 42, changeKey = 0, token, name, labelColor = 'white', onPress, ...avatar } = props;
  const source = useSource({ uri, groupId, token, size, changeKey });
  // the pictures of rows that fly by in a fast scroll aren't worth loading
  const isWorthLoading = useSpareMoment();
  return (
    <View style={[styles.frame, { width: size, height: size, borderRadius: size }]}>
      <Avatar
        source={isWorthLoading ? source : undefined}
        size={size - 2 * StyleSheet.hairlineWidth}
        initials={initialsOf(name)}
        labelColor={labelColor}
        backgroundColor={avatar.backgroundColor ?? (name ? PRIMARY : undefined)}
        ribbonLabel={avatar.ribbonLabel}
        ribbonStyle={avatar.ribbonStyle}
        ribbonLabelStyle={avatar.ribbonLabelStyle}
        style={avatar.style}
        accessibilityLabel={name ?? undefined}
        onPress={onPress && (() => onPress(groupId))}
      />
      {avatar.groupIconHidden ? null : <CornerBadge size={0.4 * size} memberCount={avatar.memberCount} />}
    </View>
  );
});

const styles = StyleSheet.create({
  frame: { ...FLATTEN_STYLES.centerAllContainer, borderWidth: StyleSheet.hairlineWidth, borderColor: '#d5d5d5' },
  corner: {
    ...FLATTEN_STYLES.centerAllContainer,
    position: 'absolute',
    right: 0,
    bottom: 0,
    overflow: 'hidden',
    pointerEvents: 'none',
    backgroundColor: '#FFB300',
  },
  count: { color: 'white' },
});
