import { useCallback, useEffect, useRef, useState } from 'react';
import { SoundPlayer } from 'common-components/sound/SoundPlayer';
import { trigger } from 'platform/haptics';
import { HAPTIC_DEFAULT_OPTIONS } from 'zelto-app-base/model/appConstants';
import { TIME_SEC } from 'zelto-app-base/model/domain';

interface PullOptions {
  /** How long to show the spinner if the service doesn't answer, in ms. */
  patience?: number;
  /** Whether to vibrate at the end. */
  hapticFeedbackEnable?: boolean;
}

/** Refreshes when the user pulls down the list, and plays a sound when finished. */
export function usePull(
  refresh: (onDone: () => void) => void,
  { patience = 5 * TIME_SEC, hapticFeedbackEnable = true }: PullOptions = {},
): { isRefreshing: boolean; pull(): void } {
  const [isRefreshing, setRefreshing] = useState(false);
  /** Set while a refresh is in progress. */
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
