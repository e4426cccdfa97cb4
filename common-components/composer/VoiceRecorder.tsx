/*
 * Turns holding, sliding and releasing the microphone into calls to one PushToTalk object. A hold
 * calls press, and talk reports back through onRecording, which switches the layout, and
 * onProgress, which updates the indicator. Letting go calls release, while a long slide, an
 * interrupted touch, leaving the app or unmounting calls cancel. The owner can reach both endings
 * through the ref.
 */
import { useEffect, useImperativeHandle, useLayoutEffect, useRef, useState, type Ref } from 'react';
import { Animated, StyleSheet, Text, View } from 'react-native';
import { FontAwesome } from 'common-components/icons/iconSets';
import { TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { KEYBOARD_BUTTON_SIZE, MARGIN_H } from 'common-components/theme/dimensions';
import { SUBTITLE1_TEXT } from 'common-components/theme/styles';
import { widthOf } from 'platform/layout';
import { onAppState } from 'platform/system';
import { HoldArea } from 'platform/touch';
import { APP_STATE_ACTIVE } from 'zelto-app-base/model/appConstants';
import { TIME_SEC } from 'zelto-app-base/model/domain';
import { commonAlertStrings, commonHints, spokenLabels } from 'zelto-app-base/strings/common';
import { PushToTalk, type VoiceCallbacks } from './pushToTalk';
import { RecordingIndicator, type RecordingIndicatorHandle } from './RecordingIndicator';

export interface VoiceRecorderHandle {
  cancelRecording(): void;
  commitRecording(): void;
}

interface VoiceRecorderProps extends VoiceCallbacks {
  /** Part of the names of the recorded files. */
  id?: string;
  tintColor: string;
  /** Whether to hide it because the user is typing. */
  isHidden: boolean;
  /** Called when recording starts, and when all notes have been passed on. */
  onUse(isUsed: boolean): void;
  ref?: Ref<VoiceRecorderHandle>;
}

/** Time in which no recording starts, so that a touch meant for another button has no effect, in ms. */
const REST = 2 * TIME_SEC;

/** Microphone button of the composer. Records as long as it is held, and covers the bar meanwhile. */
export function VoiceRecorder({ id, tintColor, isHidden, ref, ...callbacks }: VoiceRecorderProps) {
  // The overlay across the row. hold measures it instead of the button, which is still narrow at
  // that moment.
  const bar = useRef<View>(null);
  const indicator = useRef<RecordingIndicatorHandle>(null);
  const [isRecording, setRecording] = useState(false);
  const [width, setWidth] = useState(0);
  const [offset] = useState(() => new Animated.Value(0));
  // When the microphone last came back into view. Date.now() minus -Infinity is Infinity, so a
  // microphone that was visible from the start passes the REST check.
  const shownTime = useRef(-Infinity);
  const [talk] = useState(() => new PushToTalk());
  // Goes through the ref and not through state, so progress doesn't redraw the recorder. While no
  // indicator is mounted, the value is dropped.
  const showDuration = (duration: number) => indicator.current?.setDuration(duration);
  const events = { ...callbacks, onProgress: showDuration, onRecording: setRecording };
  // Runs after each render, so talk gets the newest callbacks, and as a layout effect it does so
  // before the screen is painted.
  useLayoutEffect(() => talk.listen(events));

  // The cleanup runs when isHidden turns false again, which is the moment the microphone
  // reappears.
  useEffect(() => {
    if (isHidden) return () => void (shownTime.current = Date.now());
    return undefined;
  }, [isHidden]);
  useEffect(() => {
    // Leaving the active state discards the note instead of passing it on. This cancel and the one
    // at unmount can also run while nothing is being recorded.
    const leaving = onAppState((state) => state !== APP_STATE_ACTIVE && talk.cancel());
    return () => {
      leaving.remove();
      talk.cancel();
    };
  }, [talk]);
  useImperativeHandle(ref, () => ({
    cancelRecording: () => talk.cancel(),
    commitRecording: () => void talk.release(),
  }));

  // The last slide left its value in offset, so it is reset. The width is measured before press,
  // so that move knows its limit once recording starts.
  function hold() {
    if (Date.now() - shownTime.current < REST) return;
    offset.setValue(0);
    setWidth(widthOf(bar.current));
    void talk.press(id);
  }

  function move(dx: number) {
    // Until onRecording has reported true, the finger's movement is ignored.
    if (!isRecording) return;
    offset.setValue(dx);
    // Works in both directions: on a bar 360 wide, a slide of 180 to the left or right cancels.
    if (Math.abs(dx) >= width / 2) talk.cancel();
  }

  // On a bar 360 wide, the hint is half visible at -60 and gone at -120, well before the cancel at
  // -180. Clamping keeps it fully visible for slides to the right. Before the first hold the width
  // is 0, and -0 || -1 gives -1, so the two ends of the range still differ.
  const opacity = offset.interpolate({ inputRange: [-width / 3 || -1, 0], outputRange: [0, 1], extrapolate: 'clamp' });
  const hint = (
    <Animated.View style={[styles.hint, { opacity, transform: [{ translateX: offset }] }]}>
      <Text numberOfLines={1} style={[SUBTITLE1_TEXT, styles.hintText]}>
        {commonHints.slideLeftToCancel}
      </Text>
      <FontAwesome name="angle-left" size={26} color={TEXT_BLACK_SECONDARY} />
    </Animated.View>
  );
  // HoldArea stays the same element when recording starts and just swaps its content, so the touch
  // that began the hold goes on. box-none lets presses beside the microphone reach the buttons
  // beneath the overlay.
  return (
    <>
      <View style={[styles.place, isHidden && styles.hidden]} />
      <View ref={bar} pointerEvents="box-none" style={StyleSheet.absoluteFill}>
        <HoldArea
          accessibilityLabel={spokenLabels.recordVoice}
          accessibilityHint={commonAlertStrings.recordPtt.message}
          style={[styles.area, isHidden && styles.hidden, isRecording && styles.recording]}
          onHold={hold}
          onMove={move}
          onRelease={() => void talk.release()}
          onCancel={() => talk.cancel()}
        >
          {isRecording ? (
            <>
              <View style={styles.indicator}>
                <RecordingIndicator ref={indicator} />
              </View>
              {hint}
            </>
          ) : (
            <FontAwesome name="microphone" size={KEYBOARD_BUTTON_SIZE} color={tintColor} style={styles.microphone} />
          )}
        </HoldArea>
      </View>
    </>
  );
}

const WIDTH = 36;
/**
 * Shared by place and area, so the reserved space and the button shrink at the same pace.
 */
const TURN = { transitionProperty: 'width, margin, visibility', transitionDuration: '200ms' };

/**
 * The negative margin of hidden cancels the row's gap, so a hidden microphone takes no room. While
 * recording, indicator and hint divide the width 25 to 75, and the indicator's white background
 * and zIndex cover the hint as it slides left.
 */
const styles = StyleSheet.create({
  /** Reserves the space of the microphone in the row. */
  place: { ...TURN, width: WIDTH - MARGIN_H },
  hidden: { width: 0, marginLeft: -MARGIN_H, visibility: 'hidden' },
  area: {
    ...TURN,
    position: 'absolute',
    top: 0,
    bottom: 0,
    right: 0,
    width: WIDTH + MARGIN_H,
    flexDirection: 'row',
    alignItems: 'flex-end',
    justifyContent: 'flex-end',
    overflow: 'hidden',
  },
  recording: { width: '100%', alignItems: 'stretch', backgroundColor: 'white' },
  // same width as the send button that replaces it
  microphone: { width: KEYBOARD_BUTTON_SIZE, marginRight: MARGIN_H, marginBottom: 8, textAlign: 'center' },
  indicator: { width: '25%', justifyContent: 'center', backgroundColor: 'white', zIndex: 1 },
  hint: { width: '75%', flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: MARGIN_H },
  hintText: { color: TEXT_BLACK_SECONDARY },
});
