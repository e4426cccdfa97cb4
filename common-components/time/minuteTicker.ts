import { useEffect, useReducer } from 'react';
import { onClockCorrection } from 'platform/clock';
import { Listeners } from 'platform/subscription';
import { onAppState } from 'platform/system';
import { TIME_MIN } from 'zelto-app-base/model/domain';

const ageing = new Listeners<[]>();
let timer: ReturnType<typeof setInterval> | undefined;
/** Timers don't run while the phone sleeps. */
onAppState((state) => state === 'active' && ageing.emit());
onClockCorrection(() => ageing.emit());

/**
 * Redraws the component every minute, when the user comes back to the app, and when its clock was corrected. All
 * components share one timer, which stops with the last of them.
 */
export function useMinuteTick(isAgeing: boolean): void {
  const [, refresh] = useReducer((count: number) => count + 1, 0);
  useEffect(() => {
    if (!isAgeing) return undefined;
    const ticking = ageing.add(refresh);
    timer ??= setInterval(() => ageing.emit(), TIME_MIN);
    return () => {
      ticking.remove();
      if (ageing.size > 0) return;
      clearInterval(timer);
      timer = undefined;
    };
  }, [isAgeing]);
}
