import { useStore } from 'react-redux';
import { selectFromApp, useOperation } from 'common-components/registries';
import type { InViewRule, RowInView } from 'platform/lists';
import { selectCommentInfos, selectThreads } from 'zelto-app-base/comments/selectors';
import { NETWORK_STATE_WIFI } from 'zelto-app-base/model/appConstants';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { TIME_SEC } from 'zelto-app-base/model/domain';
import type { RootState } from 'zelto-app-base/store/types';
import type { CommentRow } from './useCommentRows';

/** Whether the user has yet to see the comment or one of its replies. */
function isNew(state: RootState, id: string): boolean {
  const comments = selectCommentInfos(state);
  const replyIds = selectThreads(state)?.get(id)?.commentIds ?? [];
  return [id, ...replyIds].some((each) => !comments?.get(each)?.seen);
}

/**
 * Tells the service which comments were seen, once, and plays their videos. What shows before the user has scrolled to the
 * comments counts for nothing.
 */
export function useViews(rows: readonly CommentRow[], isFocused: boolean, getOffset: () => number): InViewRule {
  const { getState } = useStore<RootState>();
  const seenComments = useOperation('seenComments');
  const autoPlay = useOperation('autoPlay');
  const setActivePlayer = useOperation('setActivePlayer');

  function view(changed: readonly RowInView[]) {
    if (!isFocused || getOffset() < DeviceInfo.screenHeight / 10) return;
    const seen = new Set<string>();
    for (const { key, inView } of changed) {
      const row = inView ? rows.find((each) => each.key === key) : undefined;
      if (row?.type === 'comment') void autoPlay(key, NETWORK_STATE_WIFI);
      if (row && isNew(getState(), row.parentId)) seen.add(row.parentId);
      if (!inView && selectFromApp('selectActivePlayerId', getState()) === key) setActivePlayer();
    }
    if (seen.size) void seenComments([...seen]);
  }
  return { percent: 10, time: TIME_SEC, onChange: (_inView, changed) => view(changed) };
}
