import { StyleSheet, View } from 'react-native';
import { StickerGallery, type StickerGalleryProps } from './StickerGallery';
import { StickerGalleryTab } from './StickerGalleryTab';

/** The gallery under its tabs. They take their room from the keyboard, so that the bar above stays where it was. */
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
