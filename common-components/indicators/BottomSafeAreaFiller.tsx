import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { BOTTOM_SAFE_SPACE_HEIGHT } from 'common-components/theme/dimensions';

interface BottomSafeAreaFillerProps {
  backgroundColor?: string;
}

/** Fills the area below the content of a screen. Must be the last child of the view at the bottom. */
export const BottomSafeAreaFiller = memo(function BottomSafeAreaFiller(props: BottomSafeAreaFillerProps) {
  const { backgroundColor = 'white' } = props;
  return BOTTOM_SAFE_SPACE_HEIGHT > 0 ? <View style={[styles.strip, { backgroundColor }]} /> : null;
});

const styles = StyleSheet.create({
  strip: { position: 'absolute', left: 0, right: 0, bottom: 0, height: BOTTOM_SAFE_SPACE_HEIGHT },
});
