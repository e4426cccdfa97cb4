/*
 * Plays a Lottie animation inside a view, with a player that is imported when the component
 * mounts. One effect creates the animation, and destroys it when the source or a playback prop
 * changes. The `animation` ref holds the current one for `replay`, which does nothing until the
 * player has loaded.
 */
import type { AnimationItem } from 'lottie-web';
import { useEffect, useImperativeHandle, useRef, type Ref } from 'react';
import { View, type StyleProp, type ViewStyle } from 'react-native';
import { loadOnceReachable } from 'platform/scripts';

export interface LottieHandle {
  replay(): void;
}

/**
 * The effect compares `source` by identity, so an object created anew in each render would restart
 * the animation each time.
 */
export interface LottieProps {
  /** The animation data, or its URL. */
  source: object | string;
  width?: number;
  loop?: boolean;
  autoplay?: boolean;
  resizeMode?: 'cover' | 'contain';
  onFinish?(): void;
  style?: StyleProp<ViewStyle>;
  ref?: Ref<LottieHandle>;
}

/** Height divided by width. Animations with a URL are square until they are loaded. */
const ratioOf = (source: object | string) =>
  typeof source === 'object' && 'w' in source && 'h' in source ? Number(source.h) / Number(source.w) : 1;

const loadPlayer = () => loadOnceReachable(() => import('lottie-web/build/player/lottie_light'));

export function Lottie({ source, width, loop = true, autoplay = true, resizeMode, onFinish, style, ref }: LottieProps) {
  const container = useRef<View>(null);
  const animation = useRef<AnimationItem>(undefined);
  const finish = useRef(onFinish);
  // Runs after every render, so the listener below calls the latest `onFinish` without a new
  // callback restarting the animation.
  useEffect(() => {
    finish.current = onFinish;
  });

  useEffect(() => {
    let gone = false;
    void loadPlayer().then(({ default: player }) => {
      const element = container.current as unknown as HTMLElement | null;
      // The import may finish after the cleanup. Without this check, an animation would start that
      // nothing destroys.
      if (gone || !element) return;
      animation.current = player.loadAnimation({
        container: element,
        renderer: 'svg',
        loop,
        autoplay,
        // the player modifies the data
        ...(typeof source === 'string' ? { path: source } : { animationData: structuredClone(source) }),
        rendererSettings: { preserveAspectRatio: `xMidYMid ${resizeMode === 'cover' ? 'slice' : 'meet'}` },
      });
      animation.current.addEventListener('complete', () => finish.current?.());
    });
    return () => {
      gone = true;
      animation.current?.destroy();
      animation.current = undefined;
    };
  }, [source, loop, autoplay, resizeMode]);

  useImperativeHandle(ref, () => ({ replay: () => animation.current?.goToAndPlay(0, true) }), []);

  // Without a width, `style` alone decides the size. Data of 200 by 100 with a width of 100 gives
  // a height of 50.
  const size = width === undefined ? undefined : { width, height: width * ratioOf(source) };
  return <View ref={container} style={[size, style]} />;
}
