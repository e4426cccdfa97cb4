/*
 * Shows a still with a play mark, and hands the video over to a separate player when pressed.
 * Nothing plays in this component and it keeps no state: a press first tells the owner and then
 * opens the player.
 */
import { StyleSheet, Text, View, type StyleProp, type ViewStyle } from 'react-native';
import { BLACK_60 } from 'common-components/theme/colors';
import { BORDER_RADIUS_SMALL, PADDING_H } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { Image } from 'platform/images';
import { openPlayer } from 'platform/video';
import { commonHints, commonLabels } from 'zelto-app-base/strings/common';
import { CentreMark } from './CentreButton';

interface YoutubeStillProps {
  /**
   * Passed to the player as the id of the video.
   */
  code: string;
  coverUrl?: string;
  /** Width divided by height. */
  ratio?: number;
  /** Small previews have no space for text. */
  showControls?: boolean;
  style?: StyleProp<ViewStyle>;
  onPress(): void;
}

/** Preview of a video that plays only in YouTube's own player. A press opens that. */
export function YoutubeStill({ code, coverUrl, ratio, showControls = true, style, onPress }: YoutubeStillProps) {
  // The owner is called first, so it can react before the player opens. The result of `openPlayer`
  // isn't awaited.
  function play() {
    onPress();
    void openPlayer({ id: code, autoplay: true, closeLabel: commonLabels.close });
  }
  // `aspectRatio` comes last and wins over one in `style`. Without the text, the accessibility
  // label still says what a press does.
  return (
    <View style={[styles.frame, style, { aspectRatio: ratio }]}>
      <Image source={{ uri: coverUrl }} style={StyleSheet.absoluteFill} />
      <Touchable
        accessibilityLabel={commonHints.touchToPlay}
        activeOpacity={0.9}
        hitSlop={null}
        style={styles.button}
        onPress={play}
      >
        <CentreMark action="play" />
        {showControls ? <Text style={styles.hint}>{commonHints.touchToPlay}</Text> : null}
      </Touchable>
    </View>
  );
}

/**
 * The button fills the frame, so a press anywhere on the still counts, not just one on the mark.
 */
const styles = StyleSheet.create({
  frame: { overflow: 'hidden', backgroundColor: 'black' },
  button: { ...FLATTEN_STYLES.fillFull, ...FLATTEN_STYLES.centerAllContainer, gap: 4 },
  hint: {
    ...FLATTEN_STYLES.captionText,
    paddingHorizontal: PADDING_H,
    borderRadius: BORDER_RADIUS_SMALL,
    backgroundColor: BLACK_60,
    color: 'white',
  },
});
