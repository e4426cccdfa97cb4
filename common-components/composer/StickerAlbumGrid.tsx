/*
 * Shows the stickers of one album as square cells in a scrolling grid. useStickers joins the
 * album's ids with the sticker map from the store and sorts the result, useColumns provides the
 * width and the column count, and List draws the cells with renderItem. A press hands the sticker
 * to the owner and then records its use.
 */
import { useCallback, useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { ImageView } from 'common-components/media/ImageView';
import { useOperation } from 'common-components/registries';
import { BORDER } from 'common-components/theme/colors';
import { RATIO_SQUARE } from 'common-components/theme/dimensions';
import { useColumns } from 'common-components/theme/useColumns';
import { Touchable } from 'common-components/touch/Touchable';
import { WhileInView } from 'platform/inView';
import { List } from 'platform/lists';
import { sort } from 'zelto-app-base/model/sorting';
import type { RootState } from 'zelto-app-base/store/types';
import { selectStickerAlbums, selectStickerMap } from 'zelto-app-base/stickers/selectors';
import type { Sticker } from 'zelto-app-base/stickers/state';
import { commonLabels } from 'zelto-app-base/strings/common';

export interface StickerAlbumGridProps {
  albumId: string;
  /** Sorts the stickers, largest value first. */
  sortField?: 'createdTimeMs' | 'lastUsingMs';
  onPickSticker?(sticker: Sticker): void;
}

const CELL_SIZE = 130;
const LEAST_COLUMNS = 4;

const keyOf = ({ id }: Sticker) => id;

/**
 * An unknown album or an absent map gives an empty list, and ids without a sticker are left out.
 * The memo keeps the same array until one of its inputs changes, so unrelated renders don't give
 * List new data.
 */
function useStickers(albumId: string, sortField: string): readonly Sticker[] {
  const ids = useSelector((state: RootState) => selectStickerAlbums(state)?.get(albumId)?.stickerIds);
  const stickers = useSelector(selectStickerMap);
  return useMemo(() => {
    const known = Array.from(ids ?? [], (id) => stickers?.get(id)).filter((sticker) => sticker !== undefined);
    return sort(known, sortField, false);
  }, [ids, stickers, sortField]);
}

/** The stickers of an album. A press picks one. */
export function StickerAlbumGrid({ albumId, sortField = 'createdTimeMs', onPickSticker }: StickerAlbumGridProps) {
  const stickers = useStickers(albumId, sortField);
  const recordUse = useOperation('useSticker');
  const { width, columns, onLayout } = useColumns(CELL_SIZE, LEAST_COLUMNS);
  // A row is as high as a column is wide: a width of 600 in 4 columns gives 150. The footer has
  // the same height, which leaves one free row below the last stickers.
  const rowHeight = width / columns;
  // The spoken number starts at 1. The picture's own label is empty, so that it adds nothing to
  // the label of the button.
  const renderItem = useCallback(
    (sticker: Sticker, index: number) => (
      <Touchable
        data={sticker}
        hitSlop={null}
        accessibilityLabel={`${commonLabels.sticker} ${index + 1}`}
        style={styles.cell}
        onPress={(picked) => {
          // The use is recorded even if the owner passed no onPickSticker.
          onPickSticker?.(picked);
          recordUse(picked.id);
        }}
      >
        <WhileInView style={styles.picture}>
          <ImageView uri={sticker.stillUrl} ratio={RATIO_SQUARE} resizeMode="contain" accessibilityLabel="" />
        </WhileInView>
      </Touchable>
    ),
    [onPickSticker, recordUse],
  );
  return (
    <View style={styles.page} onLayout={onLayout}>
      <List
        data={stickers}
        keyOf={keyOf}
        columns={columns}
        sizes={{ '': rowHeight }}
        renderItem={renderItem}
        keyboardShouldPersistTaps="always"
        ListFooterComponent={<View style={{ height: rowHeight }} />}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: 'white' },
  cell: { flex: 1, padding: 8, borderWidth: StyleSheet.hairlineWidth, borderColor: BORDER },
  picture: { flex: 1 },
});
