import { memo, useMemo } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import type { MediaViewProps } from 'common-components/media/MediaView';
import { cornersOf } from 'common-components/media/videoShape';
import { INPUT_BACKGROUND } from 'common-components/theme/colors';
import { MARGIN_H, MARGIN_V } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { DeviceInfo } from 'zelto-app-base/model/device';
import type { Attachment } from 'zelto-app-base/model/records';
import { HibernateView } from './HibernateView';
import { isVideo, keyOf, MediaItem } from './MediaItem';

interface MediaStackProps extends Pick<MediaViewProps<never>, 'playerId' | 'routeKey' | 'resizeMode' | 'showLoading'> {
  medias?: Iterable<Attachment> | null;
  active?: boolean;
  /** How many items are drawn from the start; 0 draws all. The others hibernate. */
  preLoadCount?: number;
  maxMediaHeight?: number;
  /** On iPhones: whether the media extend beyond the card to the edges of the screen. */
  overflow?: boolean;
  /** Style of the media, for their corners and background. */
  mediaStyle?: StyleProp<ViewStyle>;
  style?: StyleProp<ViewStyle>;
  onMediaLongPress?(item: Attachment, position: number): void;
}

/** All media of a post, one below the other. */
export const MediaStack = memo(function MediaStack({
  medias,
  active = true,
  preLoadCount = 0,
  maxMediaHeight: maxHeight,
  overflow = true,
  mediaStyle,
  resizeMode = 'cover',
  showLoading = true,
  style,
  onMediaLongPress,
  ...player
}: MediaStackProps) {
  const items = useMemo(() => Array.from(medias ?? []), [medias]);
  if (!items.length) return null;
  const isWide = overflow && DeviceInfo.isIos;
  const look = isWide ? {} : (StyleSheet.flatten(mediaStyle) ?? {});
  return (
    <View style={[isWide ? undefined : styles.stack, style]}>
      {items.map((item, position) => (
        <HibernateView
          key={keyOf(item, position)}
          hibernate={!active || (preLoadCount > 0 && position >= preLoadCount)}
          style={[styles.item, isWide && styles.wide, isVideo(item) && styles.video, { maxHeight }]}
        >
          <MediaItem
            {...player}
            {...cornersOf(look)}
            {...{ resizeMode, showLoading, position, maxHeight }}
            backgroundColor={look.backgroundColor as string}
            medias={items}
            onLongPress={onMediaLongPress}
          />
        </HibernateView>
      ))}
    </View>
  );
});

const styles = StyleSheet.create({
  // hides the shadow at the sides of the card
  stack: { overflowX: 'clip', overflowY: 'visible' },
  item: { ...FLATTEN_STYLES.shadow5, marginVertical: MARGIN_V, overflow: 'hidden' },
  wide: { marginHorizontal: -MARGIN_H, backgroundColor: INPUT_BACKGROUND },
  video: { backgroundColor: 'black' },
});
