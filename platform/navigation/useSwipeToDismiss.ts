import { useRef, type TouchEvent } from 'react';

/** Where a sheet is taken hold of: below, the touch belongs to its content. */
const GRIP_HEIGHT = 56;
const LEAST_SHARE = 0.25;
/** In pixels a millisecond. */
const LEAST_SPEED = 0.5;

const BACK: KeyframeAnimationOptions = { duration: 200, easing: 'ease-out' };

/** Lets a finger pull the sheet down by its top edge. */
export function useSwipeToDismiss(dismiss: () => void) {
  const pull = useRef<{ startY: number; time: number; distance: number }>(undefined);
  return {
    onTouchStart({ currentTarget, timeStamp, touches }: TouchEvent<HTMLElement>) {
      const { clientY } = touches[0]!;
      const isOnGrip = clientY - currentTarget.getBoundingClientRect().top < GRIP_HEIGHT;
      pull.current = isOnGrip ? { startY: clientY, time: timeStamp, distance: 0 } : undefined;
    },
    onTouchMove({ currentTarget, touches }: TouchEvent<HTMLElement>) {
      if (!pull.current) return;
      pull.current.distance = Math.max(0, touches[0]!.clientY - pull.current.startY);
      currentTarget.style.transform = `translateY(${pull.current.distance}px)`;
    },
    onTouchEnd({ currentTarget, timeStamp }: TouchEvent<HTMLElement>) {
      if (!pull.current?.distance) return;
      const { distance, time } = pull.current;
      const isFarOrFast = distance > currentTarget.clientHeight * LEAST_SHARE || distance / (timeStamp - time) > LEAST_SPEED;
      if (isFarOrFast) {
        dismiss();
        return;
      }
      currentTarget.style.transform = '';
      currentTarget.animate([{ transform: `translateY(${distance}px)` }, { transform: 'none' }], BACK);
    },
  };
}
