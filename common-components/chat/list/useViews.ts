import { debounce } from 'es-toolkit';
import { useEffect, useMemo } from 'react';
import { useStore } from 'react-redux';
import { selectFromApp, useOperation } from 'common-components/registries';
import type { InViewRule, RowInView } from 'platform/lists';
import type { RootState } from 'zelto-app-base/store/types';
import { keyOfRow, MARKER, type MessageListRow } from './rows';

/** If rows change faster than this, in ms, the user can't watch a video. */
const PASSING_TIME = 100;

/** Plays a video after scrolling has stopped, unless the user has started another one meanwhile. */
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
  /** Whether the list is visible to the user. */
  isFront: boolean;
  /** The message to report when the end of the list is visible. Undefined to report nothing. */
  newestId?: string;
}

/** Reports the newest message as seen when the end of the list is visible, and plays the video in the middle. */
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
    // the rows are sorted oldest first, so count from the end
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
