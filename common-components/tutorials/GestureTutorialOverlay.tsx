import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { BLACK_50 } from 'common-components/theme/colors';
import { PADDING_H, PADDING_V } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { screenSize } from 'platform/device';
import { Lottie, type LottieHandle } from 'platform/effects';
import { TIME_SEC } from 'zelto-app-base/model/domain';
import swipe from './swipe.json';

export interface GestureTutorialOverlayProps {
  description?: string;
  /** Whether it steps back first, then forward. */
  reversed?: boolean;
  /** Delay until it appears, and durations until the first and the second step, in ms. */
  delayToAppear?: number;
  nextAnimDuration?: number;
  previousAnimDuration?: number;
  /** Whether it blocks touches on the content below. */
  pointerEvents?: 'none' | 'auto' | 'box-none' | 'box-only';
  /** Move the content below one step forward or back. */
  onNext?(): void;
  onPrevious?(): void;
  onFinish?(): void;
}

/** Leaves room for the text below, also in landscape. */
function getHandSize(): number {
  const { width, height } = screenSize();
  return Math.min(width, height / 2, 400);
}

/** Teaches the user to swipe: shows the gesture in both directions while the content below follows. */
export function GestureTutorialOverlay({
  description,
  reversed = false,
  delayToAppear = TIME_SEC,
  nextAnimDuration = 2 * TIME_SEC,
  previousAnimDuration = 2 * TIME_SEC,
  pointerEvents = 'none',
  onNext,
  onPrevious,
  onFinish,
}: GestureTutorialOverlayProps) {
  const [isReady, setReady] = useState(!delayToAppear);
  const [isSecond, setSecond] = useState(false);
  const animation = useRef<LottieHandle>(null);

  const takeStep = useEffectEvent(() => {
    const isForward = isSecond === reversed;
    (isForward ? onNext : onPrevious)?.();
    if (isSecond) {
      onFinish?.();
    } else {
      animation.current?.replay();
      setSecond(true);
    }
  });
  useEffect(() => {
    const timer = isReady
      ? setTimeout(() => takeStep(), isSecond ? previousAnimDuration : nextAnimDuration)
      : setTimeout(setReady, delayToAppear, true);
    return () => clearTimeout(timer);
  }, [isReady, isSecond, delayToAppear, nextAnimDuration, previousAnimDuration]);

  if (!isReady) return null;
  return (
    <View style={[styles.layer, { pointerEvents }]}>
      {/* the finger moves to the right, which goes back */}
      <View style={isSecond === reversed ? styles.mirrored : null}>
        <Lottie ref={animation} source={swipe} width={getHandSize()} loop={false} />
      </View>
      {description ? <Text style={styles.description}>{description}</Text> : null}
    </View>
  );
}

const styles = StyleSheet.create({
  layer: {
    ...FLATTEN_STYLES.fillFullCenterAll,
    paddingHorizontal: 4 * PADDING_H,
    paddingVertical: 4 * PADDING_V,
    backgroundColor: BLACK_50,
  },
  mirrored: { transform: [{ scaleX: -1 }] },
  description: {
    ...FLATTEN_STYLES.h5Text,
    color: 'white',
    textAlign: 'center',
    textShadowColor: 'black',
    textShadowRadius: 6,
  },
});
