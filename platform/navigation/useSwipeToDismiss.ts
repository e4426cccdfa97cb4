import { useRef, type TouchEvent } from 'react';

/** Height of the area for pulling the sheet down, in points. Touches below it belong to the content. */
const GRIP_HEIGHT = 56;
const LEAST_SHARE = 0.25;
/** In pixels per ms. */
const LEAST_SPEED = 0.5;

const BACK: KeyframeAnimationOptions = { duration: 200, easing: 'ease-out' };

/** Lets the user close a sheet by pulling its top edge down. */
export function useSwipeToDismiss(dismiss: () => void) {
  const pull = useRef<{ startY: number; time: number; distance: number }>(undefined);

  function putBack({ currentTarget }: TouchEvent<HTMLElement>): void {
    if (!pull.current?.distance) return;
    currentTarget.style.transform = '';
    currentTarget.animate([{ transform: `translateY(${pull.current.distance}px)` }, { transform: 'none' }], BACK);
  }

  return {
    onTouchStart({ currentTarget, timeStamp, touches }: TouchEvent<HTMLElement>) {
      if (touches.length > 1) return;
      const { clientY } = touches[0]!;
      const isOnGrip = clientY - currentTarget.getBoundingClientRect().top < GRIP_HEIGHT;
      pull.current = isOnGrip ? { startY: clientY, time: timeStamp, distance: 0 } : undefined;
    },
    onTouchMove({ currentTarget, touches }: TouchEvent<HTMLElement>) {
      if (!pull.current) return;
      pull.current.distance = Math.max(0, touches[0]!.clientY - pull.current.startY);
      currentTarget.style.transform = `translateY(${pull.current.distance}px)`;
    },
    onTouchEnd(event: TouchEvent<HTMLElement>) {
      if (event.touches.length) return;
      const { distance = 0, time = 0 } = pull.current ?? {};
      const isFar = distance > event.currentTarget.clientHeight * LEAST_SHARE;
      if (isFar || distance / (event.timeStamp - time) > LEAST_SPEED) dismiss();
      else putBack(event);
    },
    onTouchCancel: putBack,
  };
}
