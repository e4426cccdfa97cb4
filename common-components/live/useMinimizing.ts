import { useEffect, useState, type RefObject } from 'react';
import type { DragEvent, DraggableHandle } from 'platform/draggable';
import { TIME_SEC } from 'zelto-app-base/model/domain';
import { UPPER_RIGHT } from './balloonPlaces';

const IDLE_TIME = 5 * TIME_SEC;
/** Duration of the size change. The balloon moves to its corner afterwards. */
export const RESIZE_TIME = 300;

/** Shrinks an untouched balloon after a while and moves it to a corner. */
export function useMinimizing(isEnabled: boolean, balloon: RefObject<DraggableHandle | null>) {
  const [minimized, setMinimized] = useState(false);
  /** The last touch and how long the balloon stays large after it. Null during a touch. */
  const [lastTouch, setLastTouch] = useState<{ hasRestored: boolean; stay: number } | null>({
    hasRestored: false,
    stay: IDLE_TIME,
  });

  useEffect(() => {
    if (!isEnabled || !lastTouch) return undefined;
    const goToCorner = () => balloon.current?.snapTo({ index: UPPER_RIGHT });
    const timers = [
      setTimeout(setMinimized, lastTouch.stay, true),
      setTimeout(goToCorner, lastTouch.stay + RESIZE_TIME),
      lastTouch.hasRestored ? setTimeout(goToCorner, RESIZE_TIME) : undefined,
    ];
    return () => timers.forEach(clearTimeout);
  }, [isEnabled, lastTouch, balloon]);

  return {
    minimized,
    onDrag({ state }: DragEvent) {
      if (state === 'start') setMinimized(false);
      setLastTouch(state === 'start' ? null : { hasRestored: false, stay: IDLE_TIME });
    },
    onTap() {
      setMinimized(false);
      setLastTouch({ hasRestored: minimized, stay: IDLE_TIME });
    },
    /** Shrinks at once, so that the balloon doesn't cover the opened sheet. */
    onOpenSheet: () => setLastTouch({ hasRestored: false, stay: 0 }),
  };
}
