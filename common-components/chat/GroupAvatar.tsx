/*
 * Shows the round picture of a group with a badge in its corner. The props are first turned into a
 * picture source, which is kept in state until the picture's identity changes, and the source
 * reaches `Avatar` only once there is a spare moment. Until then, and when there is no source,
 * `Avatar` has just the initials and colours to show.
 */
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

interface GroupAvatarProps {
  /** Id of the conversation. */
  groupId?: string;
  /** Used instead of the conversation's own picture. */
  uri?: string | null;
  size?: number;
  /** Changing it reloads the picture. Any value works, for example the picture's address. */
  changeKey?: string | number;
  token?: string | null;
  /** Shown in the corner instead of the group icon. */
  memberCount?: number;
  groupIconHidden?: boolean;
  /** Its initials replace a missing picture. */
  name?: string | null;
  labelColor?: string;
  backgroundColor?: string;
  ribbonLabel?: string;
  ribbonStyle?: StyleProp<ViewStyle>;
  ribbonLabelStyle?: StyleProp<TextStyle>;
  style?: StyleProp<ViewStyle>;
  onPress?(groupId: string | undefined): void;
}

type Pictured = Required<Pick<GroupAvatarProps, 'size'>> & Pick<GroupAvatarProps, 'uri' | 'groupId' | 'token' | 'changeKey'>;

/**
 * `uri` takes precedence over the group, even if it is a gallery address: then there is no source
 * at all instead of the group's picture. The token is sent only with the group's address, not to
 * wherever `uri` points.
 */
function createSource({ uri, groupId, token, size, changeKey }: Pictured): PictureSource | undefined {
  const frame = { width: size - 4, height: size - 4 };
  // browsers can't load these addresses of the phone's gallery
  if (uri) return /^(?:assets-library|content):\/\//.test(uri) ? undefined : { uri, ...frame };
  if (!groupId) return undefined;
  const headers = token ? { 'X-ACCESS-TOKEN': token } : undefined;
  // The key may itself be an address, so it is encoded. The default of 0 counts as no key.
  return { uri: getGroupAvatarUrl(groupId, size, changeKey ? encodeURIComponent(changeKey) : undefined), ...frame, headers };
}

/** Keeps the loaded picture if only size or token change. */
function useSource(pictured: Pictured): PictureSource | undefined {
  const { uri, groupId, changeKey } = pictured;
  // Size and token are left out on purpose, so a change of either doesn't replace the source. The
  // prefixes keep an address and a group id from being taken for each other.
  const key = uri ? `address ${uri}` : `group ${groupId} ${changeKey}`;
  const [shown, setShown] = useState(() => ({ key, source: createSource(pictured) }));
  // Setting state while rendering makes React render again at once, before the old picture is
  // shown for the new group. The comparison is needed to stop this from repeating forever.
  if (shown.key !== key) setShown({ key, source: createSource(pictured) });
  return shown.source;
}

/** Initials of the first and last word. */
function initialsOf(name: string | null | undefined): string {
  // "Tran Thi Minh Khai" gives "TK" and "Lan" gives "L", as a single word isn't used twice. A
  // missing or blank name gives an empty string. `Array.from` splits by code point, so an emoji at
  // the start isn't cut in half.
  const words = name?.trim().split(/\s+/u) ?? [];
  return [words[0], words.length > 1 ? words.at(-1) : undefined]
    .map((word) => Array.from(word ?? '')[0] ?? '')
    .join('')
    .toUpperCase();
}

/**
 * Font sizes for labels of one and two characters. Longer ones get 10, so that they fit the badge.
 */
const COUNT_FONT_SIZES = [18, 14];

function CornerBadge({ size, memberCount = 0 }: { size: number; memberCount?: number }) {
  // Without a positive count the label is empty, which selects the group icon.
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

/** The picture of a group or room, with a group icon. */
export const GroupAvatar = memo(function GroupAvatar(props: GroupAvatarProps) {
  const { groupId, uri, size = 42, changeKey = 0, token, name, labelColor = 'white', onPress, ...avatar } = props;
  const source = useSource({ uri, groupId, token, size, changeKey });
  // don't load pictures of rows that scroll by fast
  const isWorthLoading = useSpareMoment();
  // With the default size of 42, the badge is 16.8 wide. It lies above the avatar but lets touches
  // through, so a tap on the corner still presses the avatar. `onPress` is wrapped only if given,
  // so `Avatar` gets no handler otherwise.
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
