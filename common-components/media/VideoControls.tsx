/*
 * Draws the controls over a video: areas for double-tap skips, a centre button, an upper row of
 * marks, and a lower row with sound, times, slider and screen mode. Playback isn't kept here: its
 * state comes in as props and touches go out through callbacks, so the picture changes only when
 * the owner passes new props. Taps, controls and the owner's ref share one fade, which decides
 * whether the controls are visible. A stopped, paused or loading video, or an open guide,
 * overrules that fade and keeps them opaque.
 */
import { memo, useImperativeHandle, type Ref } from 'react';
import { ActivityIndicator, Animated, StyleSheet, Text, View } from 'react-native';
import { AppIcon } from 'common-components/icons/AppIcon';
import { MaterialCommunityIcons, MaterialIcons } from 'common-components/icons/iconSets';
import { ACCENT, BLACK_30, BLACK_60, TEMPERATURE_50, TEMPERATURE_65, WHITE_50 } from 'common-components/theme/colors';
import { BORDER_RADIUS_SMALL, MARGIN_H, PADDING_H, PADDING_V } from 'common-components/theme/dimensions';
import { FILL_FULL, FILL_FULL_CENTER_ALL, FLATTEN_STYLES, FULL_FLEX } from 'common-components/theme/styles';
import { Touchable, type TouchableProps } from 'common-components/touch/Touchable';
import { Gradient } from 'platform/effects';
import { FADING } from 'platform/effects/fading';
import { Slider } from 'platform/kit';
import { toDuration } from 'zelto-app-base/model/dates';
import { TIME_SEC } from 'zelto-app-base/model/domain';
import { shortenNumber } from 'zelto-app-base/model/numbers';
import { playerLabels } from 'zelto-app-base/strings/common';
import { CentreButton, type CentreAction } from './CentreButton';
import { SkipArea } from './SkipArea';
import { useFade } from './useFade';
import { useGuide } from './useGuide';
import { ControlsGuide, FreeDataGuide } from './VideoGuides';

/** Seconds skipped with a double tap. */
export const SKIPPED_SECONDS = 5;

/**
 * Added on each side of a corner button. A 16 wide icon thus takes touches over 16 + 12 + 12 = 40,
 * even before its padding.
 */
const FINGER_ROOM = { top: 12, bottom: 12, left: 12, right: 12 };
/**
 * Also the height of the spacer that stands in for a missing slider, so the lower row doesn't jump
 * when the duration becomes known.
 */
const SLIDER_HEIGHT = 10;
const TRACK_HEIGHT = 2;
/** A text without width, but with the height of a line. */
const EMPTY = '\u200b';
/**
 * The slider is only 10 high, so touches count from 20 above it to 14 below it, 44 in total.
 */
const SLIDER_ROOM = { top: 20, bottom: 14 };

/** Marks a video that plays from a copy on the phone, without using mobile data. */
export const SPEED_TYPE_FREE = 'free';
export const SPEED_TYPE_WIFI = 'wifi';
export const SPEED_TYPE_CELLULAR = '3g';
type SpeedType = typeof SPEED_TYPE_FREE | typeof SPEED_TYPE_WIFI | typeof SPEED_TYPE_CELLULAR;

export interface VideoControlsHandle {
  setVisibility(visible: boolean): void;
}

/** All times are in milliseconds. */
export interface VideoControlsProps {
  /** Whether another video is active. */
  stopped?: boolean;
  paused?: boolean;
  loading?: boolean;
  muted?: boolean;
  progress?: number;
  /**
   * 0 means that the length isn't known yet. The slider and double-tap skipping stay off until
   * then.
   */
  duration?: number;
  viewCount?: number;
  isFullScreen?: boolean;
  pictureInPictureButtonHidden?: boolean;
  changeScreenModeButtonHidden?: boolean;
  speedType?: SpeedType;
  /** Width covered by other content at the end of the lower row. */
  coveredWidth?: number;
  /** Whether these guides are finished. */
  tutorialVidePlayerControls?: boolean;
  tutorialVidePlayerFreeData?: boolean;
  /**
   * Called for a start without progress, or while an active video has no known duration. If there
   * is progress to continue from, `onResume` is called instead.
   */
  onPlay?(): void;
  onResume?(): void;
  onPause?(): void;
  onMute?(): void;
  onUnmute?(): void;
  /** Called when the slider is touched, moved and released. */
  onStartSeek?(): void;
  onSeeking?(position: number): void;
  onEndSeek?(): void;
  onBackward?(): void;
  onForward?(): void;
  onEnterFullScreen?(): void;
  onExitFullScreen?(): void;
  onPlayPictureInPicture?(): void;
  onPress?(): void;
  onFinishTutorialControls?(): void;
  onFinishTutorialFreeData?(): void;
  ref?: Ref<VideoControlsHandle>;
}

const SPEED_ICONS = {
  [SPEED_TYPE_FREE]: { name: 'flash', color: 'white' },
  [SPEED_TYPE_WIFI]: { name: 'wifi', color: TEMPERATURE_50 },
  [SPEED_TYPE_CELLULAR]: { name: 'signal-3g', color: TEMPERATURE_65 },
} as const;

type Playback = Required<Pick<VideoControlsProps, 'stopped' | 'paused' | 'progress' | 'duration'>>;

/**
 * The order of the tests matters. An active video without a known duration offers 'play' even if
 * it isn't paused; an active one that isn't paused offers 'pause'. Otherwise progress decides:
 * paused at 30000 of 60000 gives 'resume', paused at 0 gives 'play'. A stopped video passes by the
 * first two tests, so its duration has no influence.
 */
function findCentreAction({ stopped, paused, progress, duration }: Playback): CentreAction {
  if (!stopped && duration <= 0) return 'play';
  if (!stopped && !paused) return 'pause';
  return progress > 0 ? 'resume' : 'play';
}

const ROUND_ICON = 16;

/** A small button with an enlarged touch area. */
function CornerButton(props: TouchableProps<undefined>) {
  return <Touchable hitSlop={FINGER_ROOM} {...props} />;
}

function VideoControlsView(props: VideoControlsProps) {
  // Without props this is a stopped, muted video at 0. An owner has to pass `stopped` as false to
  // get a slider or a pause button.
  const { stopped = true, paused = true, loading = false, muted = true, progress = 0, duration = 0, viewCount = 0 } = props;
  const { isFullScreen = false, speedType = SPEED_TYPE_CELLULAR, coveredWidth = 0 } = props;
  const { onEnterFullScreen, onExitFullScreen } = props;
  // A guide counts as finished unless the owner passes false, so owners that don't keep track of
  // guides never show one.
  const { tutorialVidePlayerControls = true, tutorialVidePlayerFreeData = true } = props;
  const fade = useFade();
  const { setVisibility } = fade;
  useImperativeHandle(props.ref, () => ({ setVisibility }), [setVisibility]);

  let guide: 'controls' | 'freeData' | undefined;
  // At most one guide is open, and none over a stopped video. The controls guide goes first; the
  // free data guide has to wait until that one is finished, and needs a video of the speed type
  // 'free'.
  if (stopped) guide = undefined;
  else if (!tutorialVidePlayerControls) guide = 'controls';
  else if (!tutorialVidePlayerFreeData && speedType === SPEED_TYPE_FREE) guide = 'freeData';
  // The callback goes by the guide that was dismissed, so it doesn't depend on what `guide` is by
  // that time.
  const dismissGuide = useGuide(guide, (dismissed) =>
    dismissed === 'controls' ? props.onFinishTutorialControls?.() : props.onFinishTutorialFreeData?.(),
  );

  /** Wraps a callback so that using a control keeps the controls visible. */
  function showing<Values extends unknown[]>(run: ((...values: Values) => void) | undefined) {
    // The controls are shown first, and even if the owner passes no callback. Arguments go through
    // unchanged, so one wrapper serves plain buttons, the centre button's action and the slider's
    // position.
    return (...values: Values) => {
      setVisibility(true);
      run?.(...values);
    };
  }
  function toggle() {
    // Asks the fade at the moment of the tap instead of relying on a value from the last drawing.
    // The owner is told whether the tap shows or hides the controls.
    setVisibility(!fade.isVisible());
    props.onPress?.();
  }
  // While the video plays with faded controls, a touch on the sound button is ignored, so the
  // sound doesn't change through a button that can't be seen. A paused video is exempt, because
  // its controls are opaque whatever the fade says.
  function changeSound() {
    if (paused || fade.isVisible()) showing(muted ? props.onUnmute : props.onMute)();
  }
  // Looks up the callback for the action that the centre button reports. Each of them is optional,
  // and a press without one still shows the controls.
  const press = showing((action: CentreAction) =>
    ({ play: props.onPlay, resume: props.onResume, pause: props.onPause })[action]?.(),
  );
  // Shared by the corner button and a long press on the centre button, so the long press still
  // works if the corner button is hidden.
  const playPictureInPicture = showing(props.onPlayPictureInPicture);

  const centreAction = findCentreAction({ stopped, paused, progress, duration });
  // A plain 1 replaces the animated value while the video isn't simply playing. The fade takes
  // effect again once none of these states applies.
  const opacity = stopped || paused || loading || guide ? 1 : fade.opacity;
  // Only in this state does the slider get a glide time of one second. Otherwise it gets 0,
  // because the position isn't advancing by itself.
  const isRunning = !stopped && !paused && !loading;
  // The duration is the slider's maximum, so it has to be known. The double-tap areas use the same
  // condition, which makes skipping and dragging available together.
  const hasSlider = !stopped && duration > 0;
  const speed = SPEED_ICONS[speedType];
  // Later children lie on top: tap areas, buttons, then a guide. 'box-none' lets a touch between
  // the buttons fall through to the tap areas, which a plain layer would block. While an active
  // video loads, the centre button is gone; if it isn't paused, a spinner also takes the place of
  // the sound button.
  return (
    <View style={FILL_FULL}>
      <View style={styles.tapLayer}>
        <SkipArea mark={`−${SKIPPED_SECONDS} s`} isActive={hasSlider} onTap={toggle} onSkip={props.onBackward} />
        <SkipArea mark={`+${SKIPPED_SECONDS} s`} isActive={hasSlider} onTap={toggle} onSkip={props.onForward} />
      </View>

      {loading && !stopped ? null : (
        <Animated.View {...FADING} pointerEvents="box-none" style={[FILL_FULL_CENTER_ALL, { opacity }]}>
          <CentreButton action={centreAction} onPress={press} onLongPress={playPictureInPicture} />
        </Animated.View>
      )}

      <Animated.View {...FADING} pointerEvents="box-none" style={[styles.topRow, { opacity }]}>
        <View pointerEvents="none" style={styles.cell}>
          <View style={styles.circle}>
            <MaterialCommunityIcons name={speed.name} size={ROUND_ICON} color={speed.color} />
          </View>
        </View>
        <View pointerEvents="none" style={[styles.cell, styles.middle]}>
          {viewCount > 0 ? (
            <View style={styles.pill}>
              <MaterialCommunityIcons name="eye" size={12} color="white" />
              <Text style={styles.viewCount}>{shortenNumber(viewCount)}</Text>
            </View>
          ) : null}
        </View>
        <View pointerEvents="box-none" style={[styles.cell, styles.end]}>
          {props.pictureInPictureButtonHidden ? null : (
            <CornerButton
              accessibilityLabel={playerLabels.pictureInPicture}
              style={styles.pill}
              onPress={() => playPictureInPicture()}
            >
              <AppIcon name="video-modal" size={ROUND_ICON} color="white" />
            </CornerButton>
          )}
        </View>
      </Animated.View>

      <Animated.View
        {...FADING}
        pointerEvents="box-none"
        style={[styles.bottomRow, { opacity, paddingRight: PADDING_H / 2 + coveredWidth }]}
      >
        <Gradient colors={['transparent', BLACK_60]} style={styles.shade} />
        {loading && !paused && !stopped ? (
          <View style={styles.circle}>
            <ActivityIndicator size={18} color="white" />
          </View>
        ) : (
          <CornerButton
            accessibilityLabel={muted ? playerLabels.unmute : playerLabels.mute}
            disabled={stopped}
            style={styles.circle}
            onPress={changeSound}
          >
            <MaterialIcons name={muted ? 'volume-off' : 'volume-up'} size={18} color="white" />
          </CornerButton>
        )}
        <View pointerEvents="box-none" style={FULL_FLEX}>
          <View pointerEvents="none" style={styles.firstRow}>
            <Text style={styles.emptyTime}>{EMPTY}</Text>
            <View style={styles.times}>
              <Text style={styles.emptyTime}>{EMPTY}</Text>
              <Text style={styles.time}>{toDuration(duration)}</Text>
              <Text style={[styles.time, styles.position]}>{toDuration(progress)}</Text>
            </View>
          </View>
          {hasSlider ? (
            <View>
              <View style={styles.groove} />
              <Slider
                accessibilityLabel={playerLabels.position}
                accessibilityValueText={toDuration(progress)}
                maximumValue={duration}
                value={progress}
                glideTime={isRunning ? TIME_SEC : 0}
                height={SLIDER_HEIGHT}
                hitSlop={SLIDER_ROOM}
                thumbSize={8}
                trackHeight={TRACK_HEIGHT}
                thumbColor={ACCENT}
                trackColor={BLACK_30}
                onGrab={showing(props.onStartSeek)}
                onChange={showing(props.onSeeking)}
                onRelease={showing(props.onEndSeek)}
              />
            </View>
          ) : (
            <View style={styles.noSlider} />
          )}
        </View>
        {props.changeScreenModeButtonHidden ? null : (
          <CornerButton
            accessibilityLabel={isFullScreen ? playerLabels.exitFullScreen : playerLabels.enterFullScreen}
            style={styles.circle}
            onPress={() => (isFullScreen ? onExitFullScreen : onEnterFullScreen)?.()}
          >
            <MaterialCommunityIcons name={isFullScreen ? 'fullscreen-exit' : 'fullscreen'} size={ROUND_ICON} color="white" />
          </CornerButton>
        )}
      </Animated.View>

      {guide === 'controls' ? <ControlsGuide onPress={() => dismissGuide('controls')} /> : null}
      {guide === 'freeData' ? <FreeDataGuide onPress={() => dismissGuide('freeData')} /> : null}
    </View>
  );
}

/** The controls on top of a video. They only call back; the owner controls the video. */
export const VideoControls = memo(VideoControlsView);

/**
 * The duration comes before the position in a reversed row, so it stands at the right end, and the
 * auto margin pushes the position to the left. If both don't fit, the position is the one that
 * wraps out of sight. The groove starts at (10 − 2) / 2 = 4, which centres it in the slider's
 * height.
 */
const styles = StyleSheet.create({
  tapLayer: { ...FLATTEN_STYLES.fillFull, flexDirection: 'row' },
  topRow: {
    position: 'absolute',
    top: 0,
    left: 0,
    right: 0,
    flexDirection: 'row',
    paddingHorizontal: PADDING_H / 2,
    paddingVertical: PADDING_V / 2,
  },
  cell: { flex: 1, flexDirection: 'row', alignItems: 'flex-start' },
  middle: { justifyContent: 'center' },
  end: { justifyContent: 'flex-end' },
  bottomRow: {
    position: 'absolute',
    bottom: 0,
    left: 0,
    right: 0,
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: PADDING_H / 2,
    paddingVertical: PADDING_V / 2,
  },
  shade: { ...FLATTEN_STYLES.fillFull, top: -24, pointerEvents: 'none' },
  circle: {
    ...FLATTEN_STYLES.centerAllContainer,
    padding: PADDING_H / 3,
    marginHorizontal: MARGIN_H / 4,
    borderRadius: 48,
    backgroundColor: BLACK_60,
  },
  pill: {
    ...FLATTEN_STYLES.rowCenterAllContainer,
    gap: 2,
    paddingHorizontal: PADDING_H / 2,
    paddingVertical: PADDING_V / 4,
    borderRadius: BORDER_RADIUS_SMALL,
    backgroundColor: BLACK_30,
  },
  viewCount: { color: 'white', fontSize: 8 },
  // Times without room in a small video wrap to further rows, which are hidden. An empty text keeps the first one.
  firstRow: { overflow: 'hidden' },
  times: { position: 'absolute', top: 0, left: 0, right: 0, flexDirection: 'row-reverse', flexWrap: 'wrap' },
  emptyTime: FLATTEN_STYLES.captionText,
  time: { ...FLATTEN_STYLES.captionText, marginLeft: PADDING_H / 2, color: 'white', fontVariant: ['tabular-nums'] },
  position: { marginLeft: 0, marginRight: 'auto' },
  // keeps the dark track visible on dark pictures
  groove: {
    position: 'absolute',
    top: (SLIDER_HEIGHT - TRACK_HEIGHT) / 2,
    left: 0,
    right: 0,
    height: TRACK_HEIGHT,
    backgroundColor: WHITE_50,
  },
  noSlider: { height: SLIDER_HEIGHT },
});
