/*
 * Wraps the platform's touchable with a minimum interval between presses and optional haptic and
 * sound feedback. Both kinds of press pass through one guard, so either can block the other for
 * `intervalPress` ms. An accepted press gives its feedback first and then calls the handler with
 * `data`. Props without a special meaning here go to the platform unchanged.
 */
import { memo } from 'react';
import { SoundPlayer } from 'common-components/sound/SoundPlayer';
import { HIT_SLOP } from 'common-components/theme/dimensions';
import { trigger } from 'platform/haptics';
import { TouchableOpacity, type TouchableOpacityProps } from 'platform/touch';
import { HAPTIC_DEFAULT_OPTIONS } from 'zelto-app-base/model/appConstants';
import { usePressGuard } from './usePressGuard';

export interface TouchableProps<Data> extends Omit<TouchableOpacityProps, 'onPress' | 'onLongPress'> {
  /** Passed to both handlers. */
  data?: Data;
  /** Minimum time between two accepted presses, in ms. Long presses count too. */
  intervalPress?: number;
  soundEnabled?: boolean;
  hapticFeedbackEnable?: boolean;
  /**
   * On by default, and `hapticFeedbackEnable` switches on the same feedback, so turning it off
   * takes both to be false.
   */
  longPressHapticFeedbackEnable?: boolean;
  onPress?(data: Data): void;
  onLongPress?(data: Data): void;
}

function TouchableView<Data>({
  data,
  intervalPress = 0,
  activeOpacity = 0.6,
  soundEnabled = false,
  shouldRasterizeIOS = false,
  renderToHardwareTextureAndroid = false,
  disabled = false,
  hapticFeedbackEnable = false,
  longPressHapticFeedbackEnable = true,
  hitSlop = HIT_SLOP,
  touchSoundDisabled = true,
  onPress,
  onLongPress,
  ...rest
}: TouchableProps<Data>) {
  // Asking has a side effect: a yes also starts the next interval. Call it once per press.
  const accept = usePressGuard(intervalPress);

  function press() {
    // The handler is checked first, so a press without one doesn't start an interval that would
    // block a following long press.
    if (!onPress || !accept()) return;
    if (hapticFeedbackEnable) trigger('impactLight', HAPTIC_DEFAULT_OPTIONS);
    if (soundEnabled) SoundPlayer.playButtonClick();
    onPress(data as Data);
  }

  function longPress() {
    if (!accept()) return;
    if (hapticFeedbackEnable || longPressHapticFeedbackEnable) trigger('impactLight', HAPTIC_DEFAULT_OPTIONS);
    onLongPress?.(data as Data);
  }

  return (
    <TouchableOpacity
      {...rest}
      activeOpacity={activeOpacity}
      shouldRasterizeIOS={shouldRasterizeIOS}
      renderToHardwareTextureAndroid={renderToHardwareTextureAndroid}
      disabled={disabled}
      hitSlop={hitSlop}
      touchSoundDisabled={touchSoundDisabled}
      onPress={press}
      onLongPress={onLongPress && longPress}
    />
  );
}

/** The base of nearly all pressable elements. */
export const Touchable = memo(TouchableView) as typeof TouchableView;
