/*
 * Lays out a group of media as a block of at most four tiles, or shows a single item on its own.
 * MediaCollage picks the arrangement from the number of items and from whether the first is wider
 * than a square: a wide one goes on top, another starts at the left. Its `tile` helper builds the
 * Tiles, which put border, rounding and the count of hidden items around a MediaItem. Every
 * MediaItem gets the whole list and its position, so that opening a photo also offers those
 * without a tile.
 */
import { memo, useContext } from 'react';
import { StyleSheet, Text, View, type StyleProp, type ViewStyle } from 'react-native';
import { CoveredCorner } from 'common-components/media/CoveredCorner';
import type { MediaViewProps } from 'common-components/media/MediaView';
import { cornersOf, type Corners } from 'common-components/media/videoShape';
import { BLACK_60, BORDER } from 'common-components/theme/colors';
import { BORDER_RADIUS_SMALL, BORDER_RADIUS_TINY, RATIO_SQUARE, RATIO_TV } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import type { Attachment } from 'zelto-app-base/model/records';
import { isVideo, keyOf, MediaItem } from './MediaItem';

type PlayerSettings = 'playerId' | 'routeKey' | 'showLoading' | 'tutorialHidden' | 'backgroundColor' | 'resizeMode';

interface MediaCollageProps extends Corners, Pick<MediaViewProps<never>, PlayerSettings> {
  medias?: readonly Attachment[] | null;
  bordered?: boolean;
  /** Used only for a single item. */
  onMediaLongPress?(item: Attachment, position: number): void;
  style?: StyleProp<ViewStyle>;
}

interface TileProps extends Pick<MediaCollageProps, 'playerId' | 'routeKey' | 'showLoading' | 'backgroundColor' | 'bordered'> {
  medias: readonly Attachment[];
  position: number;
  /** Defaults to the ratio of the item. */
  ratio?: number;
  /** Share of the row's width. */
  share?: number;
  /**
   * Comes last among the tile's styles, so these radii win over its tiny default radius.
   */
  corners?: Corners;
}

/** Index of the last tile, which shows how many more items there are. */
const LAST_TILE = 3;

function Tile({ medias, position, ratio, share, corners, bordered, ...settings }: TileProps) {
  // Only the fourth tile can have a count. With 7 items it is 7 - 3 - 1 = 3, shown as "+3"; with
  // exactly 4 it is 0 and nothing is drawn.
  const hiddenCount = position === LAST_TILE ? medias.length - LAST_TILE - 1 : 0;
  const color = isVideo(medias[position]!) ? 'black' : '#FAFAFA';
  // Estimated from the number of digits, not measured: 5 hidden items give 24 + 12 = 36, and 12
  // hidden items give 24 + 24 = 48.
  const countWidth = hiddenCount > 0 ? 24 + 12 * String(hiddenCount).length : 0;
  // The value from above is kept if it is larger, so a tile never reports less covered width than
  // its surroundings do.
  const coveredWidth = Math.max(useContext(CoveredCorner), countWidth);
  return (
    <View style={[styles.tile, bordered && styles.bordered, { backgroundColor: color }, share ? { flex: share } : null, corners]}>
      <CoveredCorner value={coveredWidth}>
        <MediaItem {...settings} {...{ medias, position, ratio }} resizeMode="cover" />
      </CoveredCorner>
      {hiddenCount > 0 ? (
        <View style={styles.count}>
          <Text style={styles.countText}>+{hiddenCount}</Text>
        </View>
      ) : null}
    </View>
  );
}

/** Shows up to four media as one block. The layout depends on the first item. */
export const MediaCollage = memo(function MediaCollage(props: MediaCollageProps) {
  // `tutorialHidden`, `resizeMode` and `onMediaLongPress` take effect only for a single item.
  // Tiles have fixed shapes and crop their media with `cover`.
  const { medias, bordered = true, tutorialHidden = true, resizeMode = 'contain', onMediaLongPress, style, ...rest } = props;
  const [first] = medias ?? [];
  // The caller's style applies to an empty group too, so any size or margin set there remains.
  if (!medias || !first) return <View style={style} />;
  const { playerId, routeKey, showLoading = false, backgroundColor } = rest;
  const settings = { medias, playerId, routeKey, showLoading, backgroundColor };
  const corners = cornersOf(rest);
  const count = medias.length;
  if (count === 1) {
    const frame = [styles.single, bordered && styles.ruled, corners, style];
    return (
      <View style={frame}>
        <MediaItem
          key={keyOf(first, 0)}
          {...settings}
          {...corners}
          {...{ tutorialHidden, resizeMode }}
          position={0}
          onLongPress={onMediaLongPress}
        />
      </View>
    );
  }

  // `position` must be below `count`, since the item is read without a check.
  const tile = (position: number, look: Pick<TileProps, 'ratio' | 'share' | 'corners'>) => (
    <Tile key={keyOf(medias[position]!, position)} {...settings} {...look} position={position} bordered={bordered} />
  );
  // A corner's own radius wins; `borderRadius` fills in for corners that aren't given.
  const {
    borderRadius,
    borderTopLeftRadius = borderRadius,
    borderTopRightRadius = borderRadius,
    borderBottomLeftRadius = borderRadius,
    borderBottomRightRadius = borderRadius,
  } = rest;

  // A first item without a ratio counts as square and so takes the layouts further down.
  if ((first.ratio ?? RATIO_SQUARE) > RATIO_SQUARE) {
    const top = { borderTopLeftRadius, borderTopRightRadius };
    // No ratio is passed, so both items keep their own and may differ in height.
    if (count === 2) {
      const bottom = { borderBottomLeftRadius, borderBottomRightRadius };
      return (
        <View style={[styles.column, style]}>
          {tile(0, { corners: top })}
          {tile(1, { corners: bottom })}
        </View>
      );
    }
    // Three items give one on top and two below; four or more give one on top and three below. The
    // last tile is `min(count - 1, 3)`: index 2 for 3 items, index 3 for 7.
    return (
      <View style={[styles.column, style]}>
        {tile(0, { ratio: count === 3 ? 1.5 : RATIO_TV, corners: top })}
        <View style={styles.row}>
          {tile(1, { ratio: RATIO_SQUARE, share: 1, corners: { borderBottomLeftRadius } })}
          {count > 3 ? tile(2, { ratio: RATIO_SQUARE, share: 1 }) : null}
          {tile(Math.min(count - 1, LAST_TILE), { ratio: RATIO_SQUARE, share: 1, corners: { borderBottomRightRadius } })}
        </View>
      </View>
    );
  }
  // The shares make both sides equally high, apart from the gap. At a width of 300 the left tile
  // is 200 wide and 200 / (2/3) = 300 high; each right tile is 100 wide and 150 high.
  if (count === 3) {
    return (
      <View style={[styles.row, style]}>
        {tile(0, { ratio: 2 / 3, share: 2 })}
        <View style={[styles.column, styles.third]}>
          {tile(1, { ratio: 2 / 3, share: 1 })}
          {tile(2, { ratio: 2 / 3, share: 1 })}
        </View>
      </View>
    );
  }
  // Two items both take the ratio of the first, so they end at the same height. If that is
  // missing, or with four or more items, it is 0.75, for example 150 wide and 200 high.
  const look = { ratio: (count === 2 && first.ratio) || 0.75, share: 1 };
  return (
    <View style={[styles.column, style]}>
      <View style={styles.row}>
        {tile(0, look)}
        {tile(1, look)}
      </View>
      {count > 2 ? (
        <View style={styles.row}>
          {tile(2, look)}
          {tile(3, look)}
        </View>
      ) : null}
    </View>
  );
});

/**
 * Twice the thinnest line the device can draw, so it depends on the pixel density.
 */
const GAP = 2 * StyleSheet.hairlineWidth;

const styles = StyleSheet.create({
  single: { overflow: 'hidden' },
  ruled: { borderColor: BORDER, borderTopWidth: StyleSheet.hairlineWidth, borderBottomWidth: StyleSheet.hairlineWidth },
  column: { gap: GAP },
  row: { flexDirection: 'row', gap: GAP },
  third: { flex: 1 },
  tile: { overflow: 'hidden', borderRadius: BORDER_RADIUS_TINY },
  bordered: { borderColor: BORDER, borderWidth: StyleSheet.hairlineWidth },
  count: {
    position: 'absolute',
    right: 4,
    bottom: 4,
    padding: 4,
    borderRadius: BORDER_RADIUS_SMALL,
    backgroundColor: BLACK_60,
    pointerEvents: 'none',
  },
  countText: { ...FLATTEN_STYLES.h6Text, color: 'white' },
});
