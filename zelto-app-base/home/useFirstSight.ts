import { useEffect, useEffectEvent } from 'react';
import { whenIdle } from 'platform/idle';
import { loadOnceReachable } from 'platform/scripts';
import { onAppState } from 'platform/system';
import { APP_STATE_ACTIVE } from 'zelto-app-base/model/appConstants';

let firstSight: typeof import('platform/firstSight') | undefined;
async function loadFirstSight(): Promise<void> {
  firstSight = await loadOnceReachable(() => import('platform/firstSight'));
  firstSight.forgetFirstSight();
}

/**
 * Saves the current card whenever the app is hidden, so that the next start can show it at once. `findCard` returns its
 * id, or undefined while another screen is in front.
 */
export function useFirstSight(findCard: () => string | undefined): void {
  const find = useEffectEvent(findCard);
  useEffect(() => whenIdle(() => void loadFirstSight()), []);
  useEffect(
    () =>
      onAppState((state) => {
        // delete it while the app is in use, because another user may sign in
        if (state === APP_STATE_ACTIVE) return firstSight?.forgetFirstSight();
        const id = find();
        if (id) firstSight?.keepFirstSight(id);
      }),
    [],
  );
}
