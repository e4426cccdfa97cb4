import { useCallback, useEffect, useRef, useState } from 'react';
import { SoundPlayer } from 'common-components/sound/SoundPlayer';
import { trigger } from 'platform/haptics';
import { HAPTIC_DEFAULT_OPTIONS } from 'zelto-app-base/model/appConstants';
import { TIME_SEC } from 'zelto-app-base/model/domain';

/** How long the spinner turns for a service that doesn't answer. */
const PATIENCE = 5 * TIME_SEC;

/** Refreshes when the user pulls the list down, and lets them hear and feel when it is done. */
export function usePull(refresh: (onDone: () => void) => void): { isRefreshing: boolean; pull(): void } {
  const [isRefreshing, setRefreshing] = useState(false);
  /** Runs while a pull is in progress. */
  const patience = useRef<ReturnType<typeof setTimeout>>(undefined);

  const end = useCallback(() => {
    clearTimeout(patience.current);
    patience.current = undefined;
    setRefreshing(false);
  }, []);
  useEffect(() => end, [end]);

  const pull = useCallback(() => {
    if (patience.current !== undefined) return;
    const own = setTimeout(end, PATIENCE);
    patience.current = own;
    setRefreshing(true);
    SoundPlayer.playPullDown();
    refresh(() => {
      if (patience.current !== own) return;
      trigger('impactMedium', HAPTIC_DEFAULT_OPTIONS);
      SoundPlayer.playRefresh();
      end();
    });
  }, [refresh, end]);
  return { isRefreshing, pull };
}
