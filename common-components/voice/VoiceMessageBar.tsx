/*
 * Draws a voice message as a bar with a play button, a moving fill and its length, and leaves the
 * playing to the shared SoundPlayer. The duration comes from the props or from a player opened
 * briefly for that purpose, and until it is known, presses do nothing. A press asks SoundPlayer to
 * play or pause, and its reports then drive the button and the fill. Positions go to the fill
 * through a ref, so frequent reports redraw just that part.
 */
import { memo, useEffect, useImperativeHandle, useRef, useState, type Ref } from 'react';
import { ActivityIndicator, StyleSheet, Text, View, type StyleProp, type ViewStyle } from 'react-native';
import { MaterialIcons } from 'common-components/icons/iconSets';
import { SoundPlayer } from 'common-components/sound/SoundPlayer';
import { BLACK_50, PRIMARY, TEXT_BLACK_HINT_DISABLE, WHITE_50 } from 'common-components/theme/colors';
import { BORDER_RADIUS_MEDIUM, PADDING_H, PADDING_V } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, FONT_WEIGHT_100_STYLE } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { createPlayer } from 'platform/audio';
import { getOpositeColor } from 'zelto-app-base/model/colors';
import { getDurationHhMmSs } from 'zelto-app-base/model/dates';
import { playerLabels } from 'zelto-app-base/strings/common';

interface VoiceMessageBarProps {
  url?: string;
  /** In ms. If undefined, the audio is opened once to find out. */
  playableDuration?: number;
  /**
   * Also colours the icon and the length, which stand on white.
   */
  backgroundColor?: string;
  /** Colour of the part that has been played. */
  tintColor?: string;
  /**
   * Replaces the icon by a spinner, but doesn't disable the press.
   */
  loading?: boolean;
  /**
   * Comes before the bar's own styles, which win where both set the same property, such as the
   * height.
   */
  style?: StyleProp<ViewStyle>;
}

const HEIGHT = 32;
const BUTTON_SIZE = HEIGHT - 2 * PADDING_H;
/** How often the player reports the position, in ms. */
const REPORT_INTERVAL = 100;

/**
 * Returns the duration in ms, or 0 as long as it is unknown or if the audio can't be opened. A
 * given 0 counts as unknown.
 */
function useDuration(url: string | undefined, given = 0): number {
  // Not reset for another URL. That is left to the key in VoiceMessageBar, which mounts a new Bar.
  const [found, setFound] = useState(0);
  const isKnown = given > 0;
  useEffect(() => {
    if (!url || isKnown) return undefined;
    // The callback uses `player`, so createPlayer has to return before it reports.
    const player = createPlayer(url, undefined, (error) => {
      // The player counts in seconds, the bar in ms.
      if (!error) setFound(player.getDuration() * 1000);
      player.release();
    });
    // Covers a bar that is removed while the audio still loads. After a finished load this is a
    // second release of the same player.
    return () => player.release();
  }, [url, isKnown]);
  return isKnown ? given : found;
}

interface ProgressHandle {
  /** Moves to a share of the whole, from 0 to 1. */
  moveTo(share: number, time: number): void;
}

/** Animates itself, so that the rest of the bar isn't redrawn. */
function Progress({ color, ref }: { color: string; ref: Ref<ProgressHandle> }) {
  // Share and time change together, so that a move is never drawn with the duration of another
  // one.
  const [{ share, time }, setPosition] = useState({ share: 0, time: 0 });
  useImperativeHandle(
    ref,
    () => ({
      // From 0.4 to 0.5 the fill glides for the given time. From 1 back to 0 it jumps.
      moveTo: (next, duration) =>
        // no animation back to the start if the message is played again
        setPosition((shown) => ({ share: next, time: next > shown.share ? duration : 0 })),
    }),
    [],
  );
  // The fill is as wide as the track and is shifted to the left, where the track clips it: a share
  // of 0.25 gives -75%. The cap at 1 keeps it from leaving the track on the right if the position
  // exceeds the duration.
  const position = {
    transform: [{ translateX: `${(Math.min(share, 1) - 1) * 100}%` }],
    transition: `transform ${time}ms linear`,
    backgroundColor: color,
  };
  return (
    <View style={styles.track}>
      <View style={[styles.progress, position as ViewStyle]} />
    </View>
  );
}

function Bar({ url, playableDuration, backgroundColor = PRIMARY, tintColor, loading = false, style }: VoiceMessageBarProps) {
  const duration = useDuration(url, playableDuration);
  const [playing, setPlaying] = useState(false);
  const progress = useRef<ProgressHandle>(null);
  // Also protects the division in onProgress from a duration of 0.
  const isPlayable = duration > 0;

  function press() {
    if (!url || !isPlayable) return;
    if (playing) {
      SoundPlayer.pauseVoice({ url });
      // Set at once, without waiting for the report of the pause.
      setPlaying(false);
      return;
    }
    const halt = () => setPlaying(false);
    // Starts the message or resumes it after a pause. The button doesn't change yet, as that is up
    // to the reports.
    SoundPlayer.playVoice({
      url,
      onLoad: halt,
      onPlay: () => setPlaying(true),
      // With a duration of 3000, position 1500 moves the fill to 0.5. It glides for as long as the
      // next report takes, which makes the movement look continuous.
      onProgress: (positionInMs) => progress.current?.moveTo(positionInMs / duration, REPORT_INTERVAL),
      onPause: halt,
      onEnd() {
        // The last report may come shortly before the end, so the fill is completed here. It stays
        // full until the message is played again.
        progress.current?.moveTo(1, 0);
        halt();
      },
      onError: halt,
    });
  }

  const length = getDurationHhMmSs(duration);
  const tint = tintColor ?? getOpositeColor(backgroundColor, WHITE_50, BLACK_50, BLACK_50);
  return (
    <Touchable
      accessibilityLabel={`${playing ? playerLabels.pause : playerLabels.play}, ${length}`}
      activeOpacity={0.9}
      style={[style, styles.bar, { backgroundColor }]}
      onPress={press}
    >
      {isPlayable ? <Progress ref={progress} color={tint} /> : null}
      <View style={styles.button}>
        {loading ? (
          <ActivityIndicator size={BUTTON_SIZE - 4} color={TEXT_BLACK_HINT_DISABLE} />
        ) : (
          <MaterialIcons
            name={playing ? 'pause' : 'play-arrow'}
            size={BUTTON_SIZE}
            color={backgroundColor}
            style={playing ? undefined : styles.play}
          />
        )}
      </View>
      <View style={styles.line} />
      <View style={styles.length}>
        <Text style={[styles.lengthText, { color: backgroundColor }]} numberOfLines={1}>
          {length}
        </Text>
      </View>
    </Touchable>
  );
}

/** Plays one voice message. A new URL starts from the beginning and ignores late reports of the previous one. */
export const VoiceMessageBar = memo(function VoiceMessageBar(props: VoiceMessageBarProps) {
  // A changed key makes React discard the old Bar with its state, so callbacks that still arrive
  // there have no effect. Removing it doesn't stop the message in SoundPlayer.
  return <Bar key={props.url} {...props} />;
});

const styles = StyleSheet.create({
  bar: {
    ...FLATTEN_STYLES.rowCenterAllContainer,
    height: HEIGHT,
    borderRadius: HEIGHT,
    paddingHorizontal: PADDING_H,
    paddingVertical: PADDING_V,
  },
  track: { ...FLATTEN_STYLES.fillFull, borderRadius: HEIGHT, overflow: 'hidden' },
  progress: FLATTEN_STYLES.fillFull,
  button: {
    ...FLATTEN_STYLES.centerAllContainer,
    width: BUTTON_SIZE,
    height: BUTTON_SIZE,
    borderRadius: BUTTON_SIZE,
    backgroundColor: 'white',
  },
  play: { left: 1 },
  line: { flex: 1, height: 2, backgroundColor: 'white' },
  length: {
    paddingHorizontal: PADDING_H / 2,
    paddingVertical: 2,
    borderRadius: BORDER_RADIUS_MEDIUM,
    backgroundColor: 'white',
  },
  lengthText: { fontSize: 10, ...FONT_WEIGHT_100_STYLE },
});
