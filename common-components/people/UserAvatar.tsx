/*
 * Draws a person's picture from a given address or from the user id, and makes it a labelled
 * button if there is something to call on a press. Props are turned into a source, which is held
 * in state under a key, and the picture gets that source once useSpareMoment allows it. Until then
 * an empty frame of the final size takes its place, without the button.
 */
import { memo, useState } from 'react';
import { StyleSheet, type ImageStyle, type StyleProp } from 'react-native';
import { useSelector } from 'react-redux';
import { BORDER } from 'common-components/theme/colors';
import { Touchable, type TouchableProps } from 'common-components/touch/Touchable';
import { useSpareMoment } from 'platform/idle';
import { Image, type PictureSource } from 'platform/images';
import { madeOnce } from 'platform/styles';
import { getUserAvatarUrl } from 'zelto-app-base/model/addresses';
import { configs } from 'zelto-app-base/model/configs';
import { selectPersonName } from 'zelto-app-base/people/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import { commonLabels } from 'zelto-app-base/strings/common';

export interface UserAvatarProps {
  /** Used instead of the user's own picture. */
  uri?: string | null;
  userId?: string | null;
  token?: string | null;
  size?: number;
  /** Changing it reloads the picture. */
  changeKey?: string | number;
  shape?: 'circle' | 'rounded' | 'rect';
  borderColor?: string;
  backgroundColor?: string;
  disabled?: boolean;
  activeOpacity?: number;
  style?: StyleProp<ImageStyle>;
  onPress?(userId: string | undefined): void;
}

/** The token must not be sent to other servers. */
const isOwnAddress = (address: string) =>
  [configs.serviceUrl, configs.mediaBaseUrl].some((base) => base && address.startsWith(`${base}/`));

type Pictured = Required<Pick<UserAvatarProps, 'size'>> & Pick<UserAvatarProps, 'uri' | 'userId' | 'token' | 'changeKey'>;

function createSource({ uri, userId, token, size, changeKey }: Pictured): PictureSource | undefined {
  // An empty uri counts like a missing one, so the user's own picture is the next choice; without
  // a user id as well there is no source.
  const address = uri || (userId && getUserAvatarUrl(userId, size, changeKey));
  // browsers can't load these addresses of the phone's gallery
  if (!address || /^(?:assets-library|content):\/\//.test(address)) return undefined;
  // The header goes along for addresses below the two configured bases; without a token there is
  // none either.
  const headers = token && isOwnAddress(address) ? { 'X-ACCESS-TOKEN': token } : undefined;
  return { uri: address, width: size - 4, height: size - 4, headers };
}

/** Keeps the loaded picture if only size or token change. */
function useSource(pictured: Pictured): PictureSource | undefined {
  const { uri, userId, changeKey } = pictured;
  // The prefixes keep the two kinds of key apart. For user 'lan' with changeKey 1 it is 'user lan
  // 1', while a uri makes user and changeKey irrelevant.
  const key = uri ? `address ${uri}` : `user ${userId} ${changeKey}`;
  const [shown, setShown] = useState(() => ({ key, source: createSource(pictured) }));
  // Set while rendering, not in an effect, so React renders again at once and the old picture is
  // never committed for the new key.
  if (shown.key !== key) setShown({ key, source: createSource(pictured) });
  return shown.source;
}

/**
 * Size 42 gives 0 for 'rect', 8.4 for 'rounded' and 42 for a circle, where anything from half the
 * size on is enough.
 */
function radiusOf(shape: UserAvatarProps['shape'], size: number): number {
  if (shape === 'rect') return 0;
  return shape === 'rounded' ? size / 5 : size;
}

/** A pressable picture, labelled with the person's name. */
function AvatarButton(props: TouchableProps<string | undefined>) {
  const name = useSelector((state: RootState) => selectPersonName(state, props.data));
  return <Touchable accessibilityLabel={name || commonLabels.zeltoUser} {...props} />;
}

export const UserAvatar = memo(function UserAvatar({
  uri,
  userId,
  token,
  size = 42,
  changeKey = 0,
  shape = 'circle',
  borderColor = BORDER,
  backgroundColor,
  disabled,
  activeOpacity,
  style,
  onPress,
}: UserAvatarProps) {
  // don't load pictures of rows that scroll by fast
  const isWorthLoading = useSpareMoment();
  const source = useSource({ uri, userId, token, size, changeKey });
  const frame = madeOnce({ width: size, height: size, borderRadius: radiusOf(shape, size), borderColor, backgroundColor });
  // frame stands last, so size, radius and border colour win over the caller's style.
  const picture = <Image source={isWorthLoading ? source : undefined} resizeMode="cover" style={[styles.frame, style, frame]} />;
  // no button either before that, which keeps these rows light
  if (!onPress || !isWorthLoading) return picture;
  return (
    <AvatarButton disabled={disabled} activeOpacity={activeOpacity} data={userId ?? undefined} onPress={onPress}>
      {picture}
    </AvatarButton>
  );
});

const styles = StyleSheet.create({ frame: { borderWidth: StyleSheet.hairlineWidth } });
