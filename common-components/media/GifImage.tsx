/*
 * Shows an animated picture that can rest on a still one. Pausing removes the animated image and
 * uncovers the still image beneath, so it depends on `stillUrl`. Whether it is paused comes from
 * the `paused` prop or, without that, from the component's own state, which a press on the picture
 * or the badge switches. A parent can take over either press with its own handler.
 */
import { memo, useState } from 'react';
import { ActivityIndicator, StyleSheet, Text, View, type LayoutChangeEvent, type StyleProp, type ViewStyle } from 'react-native';
import { BLACK_50, TEXT_WHITE_PRIMARY } from 'common-components/theme/colors';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { Image, type ImageProps } from 'platform/images';
import { TouchableOpacity } from 'platform/touch';
import { commonHints, commonLabels } from 'zelto-app-base/strings/common';
import { cornersOf, type Corners } from './videoShape';

export interface GifImageProps extends Corners {
  /** Address of the animated picture. */
  url?: string | null;
  /** Address of the still picture. Without it the animation can't be paused. */
  stillUrl?: string | null;
  /** Width divided by height. */
  ratio?: number;
  /** If undefined, the picture is paused until it is pressed. */
  paused?: boolean;
  resizeMode?: ImageProps['resizeMode'];
  style?: StyleProp<ViewStyle>;
  accessibilityLabel?: string;
  /** Replaces starting and pausing with a press. */
  onPress?(): void;
  /**
   * Keeps the picture touchable even if a press does nothing.
   */
  onLongPress?(): void;
  /** Replaces starting with the play badge. */
  onPlayPress?(): void;
}

/** Smaller pictures have no space for the badge. */
const SMALLEST_WITH_BADGE = 80;

/**
 * The layer lets touches beside the badge through to the picture. Without a handler the badge is
 * only a sign.
 */
function PlayBadge({ onPress }: { onPress?(): void }) {
  return (
    <View style={[StyleSheet.absoluteFill, FLATTEN_STYLES.centerAllContainer]} pointerEvents="box-none">
      <TouchableOpacity disabled={!onPress} accessibilityLabel={commonHints.touchToPlay} style={styles.badge} onPress={onPress}>
        <View style={styles.ring}>
          <Text style={styles.badgeText}>GIF</Text>
        </View>
      </TouchableOpacity>
    </View>
  );
}

/** An animated picture that is paused until the user plays it. */
export const GifImage = memo(function GifImage(props: GifImageProps) {
  const { url, stillUrl, paused, resizeMode, accessibilityLabel = commonLabels.gifTab, onPress, onLongPress } = props;
  // Has an effect only while `paused` is undefined.
  const [isPausedHere, setPausedHere] = useState(true);
  const [isLoading, setLoading] = useState(false);
  const [hasRoom, setRoom] = useState(false);
  // Without a still picture this is false even if `paused` is true, as there would be nothing to
  // show instead.
  const isPaused = Boolean(stillUrl) && (paused ?? isPausedHere);
  // Undefined if the parent controls `paused` or nothing can be paused. The picture is then inert
  // unless a handler was passed.
  const turn = stillUrl && paused === undefined ? () => setPausedHere(!isPausedHere) : undefined;
  const press = onPress ?? turn;
  const isInert = !press && !onLongPress;

  function measure({ nativeEvent: { layout } }: LayoutChangeEvent) {
    // Starts as false, so the badge appears only after the first layout. The shorter side decides:
    // 80 by 200 has room, 79 by 200 doesn't.
    setRoom(Math.min(layout.width, layout.height) >= SMALLEST_WITH_BADGE);
  }
  // Shared by both images so that they cover each other exactly. When there is a still picture the
  // animated one gets an empty label, so the name isn't given twice.
  const picture = { accessibilityLabel, resizeMode, style: StyleSheet.absoluteFill };

  return (
    <View onLayout={measure} style={[styles.frame, cornersOf(props), props.style, { aspectRatio: props.ratio }]}>
      <TouchableOpacity
        disabled={isInert}
        accessibilityRole={isInert ? 'none' : 'button'}
        activeOpacity={1}
        style={StyleSheet.absoluteFill}
        onPress={press && (() => press())}
        onLongPress={onLongPress && (() => onLongPress())}
      >
        {/* keep the still picture until the animated one covers it */}
        {stillUrl ? <Image {...picture} source={{ uri: stillUrl }} /> : null}
        {url && !isPaused ? (
          <Image
            {...picture}
            accessibilityLabel={stillUrl ? '' : accessibilityLabel}
            source={{ uri: url }}
            onLoadStart={() => setLoading(true)}
            onLoadEnd={() => setLoading(false)}
          />
        ) : null}
      </TouchableOpacity>
      {isPaused && hasRoom ? <PlayBadge onPress={props.onPlayPress ?? turn} /> : null}
      {(!isPaused && isLoading) || (!url && !stillUrl) ? (
        <ActivityIndicator color={TEXT_WHITE_PRIMARY} style={StyleSheet.absoluteFill} />
      ) : null}
    </View>
  );
});

/**
 * The ring of 56 and the padding of 4 on both sides make a badge of 64. Its radius of 32 turns
 * that into a circle, which fits the smallest side of 80.
 */
const styles = StyleSheet.create({
  frame: { overflow: 'hidden' },
  badge: { borderRadius: 32, backgroundColor: BLACK_50, padding: 4 },
  ring: {
    ...FLATTEN_STYLES.centerAllContainer,
    width: 56,
    height: 56,
    borderRadius: 28,
    borderWidth: 2,
    borderStyle: 'dashed',
    borderColor: 'white',
  },
  badgeText: { color: 'white', fontSize: 24 },
});
