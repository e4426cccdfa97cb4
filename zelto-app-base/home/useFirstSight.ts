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
 * Keeps the card that the next start begins with each time the page goes out of sight, so that it stands there at once.
 * `findCard` gives its id, or none while another screen is in front.
 */
export function useFirstSight(findCard: () => string | undefined): void {
  const find = useEffectEvent(findCard);
  useEffect(() => whenIdle(() => void loadFirstSight()), []);
  useEffect(
    () =>
      onAppState((state) => {
        // whoever uses the app from here on may be somebody else
        if (state === APP_STATE_ACTIVE) return firstSight?.forgetFirstSight();
        const id = find();
        if (id) firstSight?.keepFirstSight(id);
      }),
    [],
  );
}
