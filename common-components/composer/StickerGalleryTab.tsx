/*
 * Draws the row of tabs from the same useGalleryTabs list and store index as the gallery's pager,
 * so a position means the same album in both. A press changes the index through
 * changeStickerTabIndex, and the new value comes back through the selector. The history and GIF
 * tabs have a glyph and a fixed name, while other tabs are named by their position.
 */
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { useSelector } from 'react-redux';
import { MaterialIcons } from 'common-components/icons/iconSets';
import { LoadingIndicator } from 'common-components/indicators/LoadingIndicator';
import { useOperation } from 'common-components/registries';
import { BLACK_10, PRIMARY_DARK, TEXT_BLACK_HINT_DISABLE } from 'common-components/theme/colors';
import { BORDER_RADIUS_MEDIUM } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import type { IconName } from 'platform/icons';
import { Image } from 'platform/images';
import { TabBar } from 'platform/pager';
import { selectStickerTabIndex } from 'zelto-app-base/stickers/selectors';
import { GIF_ALBUM_ID, STICKER_HISTORY_ALBUM_ID } from 'zelto-app-base/stickers/state';
import { commonLabels } from 'zelto-app-base/strings/common';
import { useGalleryTabs, type GalleryTab } from './useGalleryTabs';

const PICTURE_SIZE = 24;

/**
 * Partial, so that a lookup with another album's key is typed as possibly undefined and TabPicture
 * has to check it.
 */
const GLYPHS: Partial<Record<string, IconName<typeof MaterialIcons>>> = {
  [STICKER_HISTORY_ALBUM_ID]: 'history',
  [GIF_ALBUM_ID]: 'gif',
};

/**
 * index counts the whole row from 0, glyph tabs included, so an album in fourth place is named
 * with 3.
 */
function nameOf(key: string, index: number): string {
  if (key === STICKER_HISTORY_ALBUM_ID) return commonLabels.recentStickers;
  return key === GIF_ALBUM_ID ? commonLabels.gifTab : `${commonLabels.stickerTab} ${index}`;
}

/**
 * The colour is passed just to the glyph. A cover keeps its own colours, so the background of the
 * box is what marks it as selected. A tab with neither glyph nor cover shows an empty box.
 */
function TabPicture({ tab, isSelected }: { tab: GalleryTab; isSelected: boolean }) {
  const glyph = GLYPHS[tab.key];
  const color = isSelected ? PRIMARY_DARK : TEXT_BLACK_HINT_DISABLE;
  return (
    <View style={[styles.tab, isSelected && styles.selected]}>
      {glyph ? <MaterialIcons name={glyph} size={PICTURE_SIZE} color={color} /> : null}
      {tab.coverUrl ? <Image source={{ uri: tab.coverUrl }} resizeMode="contain" style={styles.picture} /> : null}
    </View>
  );
}

/** Tabs to choose an album. */
export function StickerGalleryTab({ style }: { style?: StyleProp<ViewStyle> }) {
  const tabs = useGalleryTabs();
  const index = useSelector(selectStickerTabIndex);
  const changeIndex = useOperation('changeStickerTabIndex');
  if (!tabs.length) return <LoadingIndicator />;
  return (
    <TabBar
      mode="SCROLL"
      tabs={tabs.map((tab, at) => ({
        key: tab.key,
        label: nameOf(tab.key, at),
        renderIcon: (isSelected) => <TabPicture tab={tab} isSelected={isSelected} />,
      }))}
      index={index}
      onIndexChange={changeIndex}
      style={style}
    />
  );
}

/**
 * A picture of 24 in a box of 30 leaves 3 on each side, where the selected background stays
 * visible.
 */
const styles = StyleSheet.create({
  tab: { ...FLATTEN_STYLES.centerAllContainer, width: 30, height: 30, borderRadius: BORDER_RADIUS_MEDIUM },
  selected: { backgroundColor: BLACK_10 },
  picture: { width: PICTURE_SIZE, height: PICTURE_SIZE },
});
