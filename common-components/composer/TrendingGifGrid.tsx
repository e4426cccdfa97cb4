/*
 * Shows the trending GIFs from the store in a grid that asks for more at its end. The section
 * holds the ids and the next offset, and gifMap holds the GIFs themselves. The first load isn't
 * started here but by StickerGallery, through refreshTrending.
 */
import { useCallback, useMemo } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { GifImage } from 'common-components/media/GifImage';
import { useOperation } from 'common-components/registries';
import { PRIMARY } from 'common-components/theme/colors';
import { BORDER_RADIUS_MEDIUM } from 'common-components/theme/dimensions';
import { FULL_FLEX } from 'common-components/theme/styles';
import { useColumns } from 'common-components/theme/useColumns';
import { WhileInView } from 'platform/inView';
import { List } from 'platform/lists';
import type { Gif } from 'zelto-app-base/service-client/gifs';
import { selectGifMap, selectTrendingSection } from 'zelto-app-base/stickers/gifs/selectors';
import { commonLabels } from 'zelto-app-base/strings/common';

export interface TrendingGifGridProps {
  onPickGif?(gif: Gif): void;
}

const CELL_WIDTH = 270;
const LEAST_COLUMNS = 2;
/**
 * Rows have a fixed height while the cell width follows the columns, so cells aren't kept square
 * as in the sticker grid.
 */
const ROW_SIZES = { '': 120 };

const keyOf = ({ id }: Gif) => id;

/** Popular GIFs. A press picks one; they can also be played first. */
export function TrendingGifGrid({ onPickGif }: TrendingGifGridProps) {
  const { columns, onLayout } = useColumns(CELL_WIDTH, LEAST_COLUMNS);
  const section = useSelector(selectTrendingSection);
  const gifMap = useSelector(selectGifMap);
  const loadMore = useOperation('loadMoreTrending');
  const ids = section?.gifIds;
  // Keeps the order of gifIds and leaves out ids that gifMap doesn't hold. Without a section the
  // list is empty.
  const gifs = useMemo(
    () => Array.from(ids?.keys() ?? [], (id) => gifMap?.get(id)).filter((gif) => gif !== undefined),
    [ids, gifMap],
  );

  // The label uses || and not ??, so an empty title falls back to the general one too.
  const renderItem = useCallback(
    (gif: Gif) => (
      <WhileInView style={styles.cell}>
        <GifImage
          url={gif.url}
          stillUrl={gif.thumbInfo?.url}
          accessibilityLabel={gif.title || commonLabels.gifTab}
          borderRadius={BORDER_RADIUS_MEDIUM}
          style={styles.picture}
          onPress={() => onPickGif?.(gif)}
        />
      </WhileInView>
    ),
    [onPickGif],
  );
  // The spinner goes when nextOffset is exactly null. A missing section gives undefined, so the
  // spinner also shows before the first GIFs are there. loadMore is called at the end whatever the
  // offset, which leaves the decision to load to that operation.
  return (
    <View style={FULL_FLEX} onLayout={onLayout}>
      <List
        data={gifs}
        keyOf={keyOf}
        columns={columns}
        sizes={ROW_SIZES}
        renderItem={renderItem}
        keyboardShouldPersistTaps="always"
        onEndReached={() => void loadMore()}
        ListFooterComponent={section?.nextOffset === null ? null : <ActivityIndicator color={PRIMARY} style={styles.footer} />}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  cell: { flex: 1, padding: 2 },
  picture: { flex: 1 },
  footer: { padding: 12 },
});
