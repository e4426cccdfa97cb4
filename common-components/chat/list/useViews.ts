import { useStore } from 'react-redux';
import { selectFromApp, useOperation } from 'common-components/registries';
import type { InViewRule, RowInView } from 'platform/lists';
import type { RootState } from 'zelto-app-base/store/types';
import { idOfRow, isMarker } from './rows';

interface ViewsOptions {
  /** Whether the user can see the list: its screen is in front, on a page that shows. */
  isFront: boolean;
  /** What is seen once the end of the list is; nothing where nothing is to be reported. */
  newestId?: string;
}

/** Reports the newest message as seen while the end of the list is in view, and plays what stands in its middle. */
export function useViews({ isFront, newestId }: ViewsOptions): InViewRule {
  const { getState } = useStore<RootState>();
  const seenMessage = useOperation('seenMessage');
  const setActivePlayer = useOperation('setActivePlayer');

  function play(inView: readonly RowInView[]) {
    const middle = inView.length > 1 ? Math.round(inView.length / 2) : 0;
    // counted from the newest
    setActivePlayer(idOfRow(inView.at(-1 - middle)!.key));
  }

  function onChange(inView: readonly RowInView[], changed: readonly RowInView[]) {
    if (!inView.length) {
      const playing = selectFromApp('selectActivePlayerId', getState());
      if (playing && changed.some(({ key }) => idOfRow(key) === playing)) setActivePlayer(null);
      return;
    }
    if (!isFront) return;
    play(inView);
    if (newestId && inView.some(({ key }) => isMarker(key))) void seenMessage(newestId);
  }
  return { percent: 5, onChange };
}
