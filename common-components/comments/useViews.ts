import { useRef } from 'react';
import { useStore } from 'react-redux';
import { selectFromApp, useOperation } from 'common-components/registries';
import type { InViewRule, RowInView } from 'platform/lists';
import { selectCommentInfos, selectThreads } from 'zelto-app-base/comments/selectors';
import { NETWORK_STATE_WIFI } from 'zelto-app-base/model/appConstants';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { TIME_SEC } from 'zelto-app-base/model/domain';
import type { RootState } from 'zelto-app-base/store/types';
import type { CommentRow } from './useCommentRows';

/** Whether the user hasn't seen the comment or one of its replies yet. */
function isNew(state: RootState, id: string): boolean {
  const comments = selectCommentInfos(state);
  const replyIds = selectThreads(state)?.get(id)?.commentIds ?? [];
  return [id, ...replyIds].some((each) => !comments?.get(each)?.seen);
}

/**
 * Reports comments as seen, each only once, and plays their videos. Ignores comments until the user has scrolled to
 * them.
 */
export function useViews(rows: readonly CommentRow[], isFocused: boolean, getOffset: () => number): InViewRule {
  const { getState } = useStore<RootState>();
  const seenComments = useOperation('seenComments');
  const autoPlay = useOperation('autoPlay');
  const setActivePlayer = useOperation('setActivePlayer');

  /** The comment that became visible last. */
  const latest = useRef<string>(undefined);

  function play(inView: readonly RowInView[], changed: readonly RowInView[], entered: readonly string[]) {
    const playingId = selectFromApp('selectActivePlayerId', getState());
    const isLeaving = changed.some((row) => !row.inView && row.key === playingId);
    if (isLeaving) setActivePlayer();
    // this also cancelled the comment that was waiting to play
    const waiting = isLeaving ? inView.map(({ key }) => key).filter((key) => key === latest.current) : [];
    for (const key of [...waiting, ...entered]) void autoPlay(key, NETWORK_STATE_WIFI);
    latest.current = entered.at(-1) ?? latest.current;
  }

  function onChange(inView: readonly RowInView[], changed: readonly RowInView[]) {
    if (!isFocused || getOffset() < DeviceInfo.screenHeight / 10) return;
    const entered = changed.flatMap((row) => (row.inView && rows.find(({ key }) => key === row.key)) || []);
    play(
      inView,
      changed,
      entered.filter(({ type }) => type === 'comment').map(({ key }) => key),
    );
    const seen = new Set(entered.map(({ parentId }) => parentId).filter((id) => isNew(getState(), id)));
    if (seen.size) void seenComments([...seen]);
  }
  return { percent: 10, time: TIME_SEC, onChange };
}
