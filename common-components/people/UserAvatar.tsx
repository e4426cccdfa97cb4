import { memo, useEffect, useRef, useState } from 'react';
import { StyleSheet, View, type ImageStyle, type StyleProp } from 'react-native';
import { BORDER } from 'common-components/theme/colors';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { whenIdle } from 'platform/idle';
import { Image, type PictureSource } from 'platform/images';
import { getUserAvatarUrl } from 'zelto-app-base/model/addresses';
import { configs } from 'zelto-app-base/model/configs';
import { TIME_SEC } from 'zelto-app-base/model/domain';

export interface UserAvatarProps {
  /** Wins over the user's own picture. */
  uri?: string | null;
  userId?: string | null;
  token?: string | null;
  size?: number;
  /** A new one loads the user's picture anew; null stands for the app's start. */
  changeKey?: string | number | null;
  shape?: 'circle' | 'rounded' | 'rect';
  borderColor?: string;
  backgroundColor?: string;
  disabled?: boolean;
  activeOpacity?: number;
  /** Of the picture in the frame. */
  style?: StyleProp<ImageStyle>;
  onPress?(userId: string | undefined): void;
}

const MAX_RELOADS = 3;
const RELOAD_DELAY = 3 * TIME_SEC;

/** Any other server would learn the token. */
const isOwnAddress = (address: string) =>
  [configs.serviceUrl, configs.mediaBaseUrl].some((base) => base && address.startsWith(`${base}/`));

type Pictured = Required<Pick<UserAvatarProps, 'size'>> & Pick<UserAvatarProps, 'uri' | 'userId' | 'token' | 'changeKey'>;

function createSource({ uri, userId, token, size, changeKey }: Pictured): PictureSource | undefined {
  const address = uri || (userId && getUserAvatarUrl(userId, size, changeKey));
  // the phone's gallery can't be read by address
  if (!address || /^(?:assets-library|content):\/\//.test(address)) return undefined;
  const headers = token && isOwnAddress(address) ? { 'X-ACCESS-TOKEN': token } : undefined;
  return { uri: address, width: size - 4, height: size - 4, headers };
}

/** Another size or token alone doesn't load the picture again. */
function useSource(pictured: Pictured): PictureSource | undefined {
  const { uri, userId, changeKey } = pictured;
  const key = uri ? `address ${uri}` : `user ${userId} ${changeKey}`;
  const [shown, setShown] = useState(() => ({ key, source: createSource(pictured) }));
  if (shown.key !== key) setShown({ key, source: createSource(pictured) });
  return shown.source;
}

function radiusOf(shape: UserAvatarProps['shape'], size: number): number {
  if (shape === 'rect') return 0;
  return shape === 'rounded' ? size / 5 : size;
}

/** A row that flies by in a fast scroll is gone before its picture would have cost the scroll its smoothness. */
function useIdle(): boolean {
  const [isIdle, setIdle] = useState(false);
  useEffect(() => whenIdle(() => setIdle(true)), []);
  return isIdle;
}

/** Counts the reloads after failures; an avatar has only a few of them in its life. */
function useReloads() {
  const [reloads, setReloads] = useState(0);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);
  function reloadLater() {
    if (timer.current !== undefined || reloads === MAX_RELOADS) return;
    timer.current = setTimeout(() => {
      timer.current = undefined;
      setReloads((count) => count + 1);
    }, RELOAD_DELAY);
  }
  return { reloads, reloadLater };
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
  const { reloads, reloadLater } = useReloads();
  const source = useSource({ uri, userId, token, size, changeKey });
  const isIdle = useIdle();

  const borderRadius = radiusOf(shape, size);
  const frame = [styles.frame, { width: size, height: size, borderRadius, borderColor, backgroundColor }];
  const pictureSize = size - 2 * StyleSheet.hairlineWidth;
  const picture = source && isIdle ? (
    <Image
      key={reloads}
      source={source}
      resizeMode="cover"
      style={[style, { width: pictureSize, height: pictureSize, borderRadius }]}
      onError={reloadLater}
    />
  ) : null;
  if (!onPress) return <View style={frame}>{picture}</View>;
  return (
    <Touchable style={frame} disabled={disabled} activeOpacity={activeOpacity} data={userId ?? undefined} onPress={onPress}>
      {picture}
    </Touchable>
  );
});

const styles = StyleSheet.create({
  frame: { ...FLATTEN_STYLES.centerAllContainer, borderWidth: StyleSheet.hairlineWidth },
});
