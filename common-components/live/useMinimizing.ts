import { useEffect, useState, type RefObject } from 'react';
import type { DragEvent, DraggableHandle } from 'platform/draggable';
import { TIME_SEC } from 'zelto-app-base/model/domain';
import { UPPER_RIGHT } from './balloonPlaces';

const IDLE_TIME = 5 * TIME_SEC;
/** What a balloon takes to change its size: only then does it go to its corner. */
export const RESIZE_TIME = 300;

/** Makes a balloon small when nobody has touched it for a while, and puts it where it hides the least. */
export function useMinimizing(isEnabled: boolean, balloon: RefObject<DraggableHandle | null>) {
  const [minimized, setMinimized] = useState(false);
  /** The last touch, unless it goes on, and how long the balloon keeps its size after it. */
  const [lastTouch, setLastTouch] = useState<{ hasRestored: boolean; stay: number } | null>({ hasRestored: false, stay: IDLE_TIME });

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
    /** It would lie over what the user has opened. */
    onOpenSheet: () => setLastTouch({ hasRestored: false, stay: 0 }),
  };
}
