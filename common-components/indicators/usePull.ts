import { useCallback, useEffect, useRef, useState } from 'react';
import { SoundPlayer } from 'common-components/sound/SoundPlayer';
import { trigger } from 'platform/haptics';
import { HAPTIC_DEFAULT_OPTIONS } from 'zelto-app-base/model/appConstants';
import { TIME_SEC } from 'zelto-app-base/model/domain';

interface PullOptions {
  /** How long the spinner turns for a service that doesn't answer, in ms. */
  patience?: number;
  /** Whether the user feels the end as well. */
  hapticFeedbackEnable?: boolean;
}

/** Refreshes when the user pulls the list down, and lets them hear when it is done. */
export function usePull(
  refresh: (onDone: () => void) => void,
  { patience = 5 * TIME_SEC, hapticFeedbackEnable = true }: PullOptions = {},
): { isRefreshing: boolean; pull(): void } {
  const [isRefreshing, setRefreshing] = useState(false);
  /** Runs while a pull is in progress. */
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);

  const end = useCallback(() => {
    clearTimeout(timer.current);
    timer.current = undefined;
    setRefreshing(false);
  }, []);
  useEffect(() => end, [end]);

  const pull = useCallback(() => {
    if (timer.current !== undefined) return;
    const own = setTimeout(end, patience);
    timer.current = own;
    setRefreshing(true);
    SoundPlayer.playPullDown();
    refresh(() => {
      if (timer.current !== own) return;
      if (hapticFeedbackEnable) trigger('impactMedium', HAPTIC_DEFAULT_OPTIONS);
      SoundPlayer.playRefresh();
      end();
    });
  }, [refresh, end, patience, hapticFeedbackEnable]);
  return { isRefreshing, pull };
}
