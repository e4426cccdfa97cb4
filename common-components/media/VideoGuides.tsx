/*
 * Draws the hints that can lie over a video. They keep no state: a press anywhere on a hint calls
 * `onPress`, and removing it is up to the owner.
 */
import { StyleSheet, View } from 'react-native';
import { MaterialCommunityIcons } from 'common-components/icons/iconSets';
import { BLACK_80 } from 'common-components/theme/colors';
import { BORDER_RADIUS_MEDIUM, MARGIN_H, PADDING_H, PADDING_V } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { playerLabels } from 'zelto-app-base/strings/common';

interface GuideProps {
  onPress(): void;
}

const DoubleTap = () => <MaterialCommunityIcons name="gesture-double-tap" size={54} color="white" />;

/** Shows where a double tap skips. */
export function ControlsGuide({ onPress }: GuideProps) {
  // The layer fills the whole video, so while it is open it takes the touches that would otherwise
  // reach what lies below.
  return (
    <Touchable accessibilityLabel={playerLabels.doubleTapToSkip} activeOpacity={1} onPress={onPress} style={styles.layer}>
      <View style={styles.side}>
        <DoubleTap />
      </View>
      <View style={styles.middle}>
        <DoubleTap />
      </View>
      <View style={styles.side}>
        <DoubleTap />
      </View>
    </Touchable>
  );
}

/** Explains the icon in the upper corner: the video plays from a copy on the phone. */
export function FreeDataGuide({ onPress }: GuideProps) {
  // Unlike the layer above, this box covers only a part of the video, so touches beside it still
  // reach the controls.
  return (
    <Touchable accessibilityLabel={playerLabels.freeData} activeOpacity={1} onPress={onPress} style={styles.box}>
      <MaterialCommunityIcons name="flash" size={16} color="white" />
    </Touchable>
  );
}

/**
 * The flex values 1, 2 and 1 divide the layer: at a width of 400, the sides get 100 each and the
 * middle gets 200.
 */
const styles = StyleSheet.create({
  layer: { ...FLATTEN_STYLES.fillFull, flexDirection: 'row', backgroundColor: BLACK_80 },
  side: { ...FLATTEN_STYLES.centerAllContainer, flex: 1 },
  middle: { ...FLATTEN_STYLES.centerAllContainer, flex: 2 },
  box: {
    position: 'absolute',
    right: MARGIN_H / 2,
    bottom: 35,
    maxWidth: 200,
    paddingHorizontal: PADDING_H,
    paddingVertical: PADDING_V,
    borderRadius: BORDER_RADIUS_MEDIUM,
    backgroundColor: BLACK_80,
  },
});
