import { StyleSheet, View } from 'react-native';
import { StickerGallery, type StickerGalleryProps } from './StickerGallery';
import { StickerGalleryTab } from './StickerGalleryTab';

/**
 * The sticker gallery with its tabs. Together they have the height of a keyboard, so that the bar above doesn't move.
 */
export function StickerKeyboard(props: StickerGalleryProps) {
  return (
    <View style={styles.keyboard}>
      <StickerGalleryTab style={styles.tabs} />
      <StickerGallery {...props} />
    </View>
  );
}

const styles = StyleSheet.create({
  keyboard: { flex: 1 },
  tabs: { height: 44 },
});
