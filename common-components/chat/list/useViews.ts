import { debounce } from 'es-toolkit';
import { useEffect, useMemo } from 'react';
import { useStore } from 'react-redux';
import { selectFromApp, useOperation } from 'common-components/registries';
import type { InViewRule, RowInView } from 'platform/lists';
import type { RootState } from 'zelto-app-base/store/types';
import { keyOfRow, MARKER, type MessageListRow } from './rows';

/** While other rows come into view faster than this, in ms, nobody can watch one. */
const PASSING_TIME = 100;

/** Plays what the rows call for once they stand still, unless somebody has started another video meanwhile. */
function makeLateChoice(getPlaying: () => string | null | undefined, play: (id?: string) => void) {
  let before: { playing?: string | null } | undefined;
  const settle = debounce((id?: string) => {
    const isFree = getPlaying() === before?.playing;
    before = undefined;
    if (isFree) play(id);
  }, PASSING_TIME);
  return {
    choose(id?: string) {
      before ??= { playing: getPlaying() };
      settle(id);
    },
    cancel() {
      before = undefined;
      settle.cancel();
    },
  };
}

interface ViewsOptions {
  rows: readonly MessageListRow[];
  /** Whether the user can see the list: its screen is in front, on a page that shows. */
  isFront: boolean;
  /** What is seen once the end of the list is; nothing where nothing is to be reported. */
  newestId?: string;
}

/** Reports the newest message as seen while the end of the list is in view, and plays what stands in its middle. */
export function useViews({ rows, isFront, newestId }: ViewsOptions): InViewRule {
  const { getState } = useStore<RootState>();
  const seenMessage = useOperation('seenMessage');
  const setActivePlayer = useOperation('setActivePlayer');
  const later = useMemo(
    () => makeLateChoice(() => selectFromApp('selectActivePlayerId', getState()), setActivePlayer),
    [getState, setActivePlayer],
  );
  useEffect(() => later.cancel, [later, isFront]);

  function play(inView: readonly RowInView[]) {
    const middle = inView.length > 1 ? Math.round(inView.length / 2) : 0;
    // counted from the newest
    later.choose(rows[inView.at(-1 - middle)!.index]?.id);
  }

  function onChange(inView: readonly RowInView[], changed: readonly RowInView[]) {
    if (!inView.length) {
      later.cancel();
      const playing = selectFromApp('selectActivePlayerId', getState());
      const row = playing ? rows.find(({ id }) => id === playing) : undefined;
      if (row && changed.some(({ key }) => key === keyOfRow(row))) setActivePlayer(null);
      return;
    }
    if (!isFront) return;
    play(inView);
    if (newestId && inView.some(({ index }) => rows[index]?.type === MARKER)) void seenMessage(newestId);
  }
  return { percent: 5, onChange };
}
