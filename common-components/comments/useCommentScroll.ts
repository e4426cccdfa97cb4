/*
 * Holds the scroll position and row handles of a comment list, and decides when to scroll to a
 * comment. `useCommentScroll` supplies the refs and commands; the list must report to `onScroll`
 * and the rows to `holdRow`, because relative scrolling starts from the last reported offset. The
 * other two hooks choose a moment and an id, and leave the scrolling to the `show` function they
 * are given.
 */
import { useCallback, useEffect, useEffectEvent, useRef } from 'react';
import type { View } from 'react-native';
import { useStore } from 'react-redux';
import { MARGIN_V } from 'common-components/theme/dimensions';
import { currentTime } from 'platform/clock';
import { measure, nextFrame } from 'platform/layout';
import type { ListHandle, ScrollEvent } from 'platform/lists';
import { selectCommentInfos } from 'zelto-app-base/comments/selectors';
import { TIME_SEC } from 'zelto-app-base/model/domain';
import { selectUserId } from 'zelto-app-base/session/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import type { CommentHandle } from './CommentItem';
import type { CommentRow } from './useCommentRows';

export function useCommentScroll(listed: readonly CommentRow[]) {
  const frame = useRef<View>(null);
  const list = useRef<ListHandle>(null);
  const rows = useRef(new Map<string, CommentHandle>());
  const offset = useRef(0);

  const scrollMore = (dy: number) => list.current?.scrollToOffset({ offset: Math.max(0, offset.current + dy), animated: true });

  // Expects an id that is in `listed`, which `scrollToComment` checks, so the index lookup finds a
  // row.
  async function scrollToRow(id: string) {
    const [row, view] = await Promise.all([rows.current.get(id)?.measure(), measure(frame.current)]);
    // rows far outside the visible area aren't drawn, so they can't be measured
    if (!row || !view) return list.current?.scrollToIndex({ index: listed.findIndex(({ key }) => key === id) });
    const above = row.pageY - MARGIN_V - view.pageY;
    const below = row.pageY + row.height + MARGIN_V - view.pageY - view.height;
    // Scrolls just far enough to show the row. With a view at 100 that is 600 high, a margin of 8
    // and a row at 650 that is 200 high, `above` is 542 and `below` is 158, so it moves by 158. If
    // the row is 900 high, `below` is 858 and the smaller 542 wins, which keeps the row's top in
    // view.
    if (above < 0) scrollMore(above);
    else if (below > 0) scrollMore(Math.min(above, below));
  }
  function scrollToComment(commentId?: string, parentId?: string) {
    // Prefers the comment itself and falls back to its parent, for instance when a reply isn't
    // listed yet. If neither is listed, nothing scrolls.
    const id = commentId && [commentId, parentId].find((each) => each && listed.some(({ key }) => key === each));
    if (id) void scrollToRow(id);
  }
  const holdRow = useCallback((id: string, row: CommentHandle | null) => {
    if (row) rows.current.set(id, row);
    else rows.current.delete(id);
  }, []);
  return {
    frame,
    list,
    holdRow,
    // A function, because the offset lives in a ref and changes without a render.
    getOffset: () => offset.current,
    onScroll(event: ScrollEvent) {
      offset.current = event.offset;
    },
    scrollMore,
    scrollToComment,
  };
}

/** Gives the screen time to open, in ms. */
const TARGET_DELAY = 600;

/** Scrolls once to the comment that the user came to see, as soon as it is loaded. */
export function useTarget(id: string | undefined, isThere: boolean, show: (id: string) => void): void {
  const shown = useRef<string>(undefined);
  const showTarget = useEffectEvent(show);
  useEffect(() => {
    if (!id || !isThere || shown.current === id) return undefined;
    const timer = setTimeout(() => {
      // Set when the timer fires, not when it starts, so a target whose timer was cancelled gets
      // another chance.
      shown.current = id;
      showTarget(id);
    }, TARGET_DELAY);
    return () => clearTimeout(timer);
  }, [id, isThere]);
}

/** How long a comment counts as just written, in ms. */
const JUST_WRITTEN = 10 * TIME_SEC;

/** Scrolls to the user's own new comment. */
export function useOwnNews(rows: readonly CommentRow[], show: (id: string) => void): void {
  const { getState } = useStore<RootState>();
  // Starts with the first rows, so comments present on opening don't count as news.
  const known = useRef(rows);
  const showOwn = useEffectEvent(() => {
    const comments = selectCommentInfos(getState());
    const userId = selectUserId(getState());
    const isOwnNews = ({ key }: CommentRow) => {
      const { owner, createdTimeMs = 0 } = comments?.get(key) ?? {};
      // A row without a comment, such as the one for missing replies, gets the time 0 and is
      // therefore too old.
      return owner?.id === userId && currentTime() - createdTimeMs < JUST_WRITTEN;
    };
    // Compares row objects, not keys, so it depends on `useCommentRows` reusing the object of a
    // row that was already listed.
    const news = rows.find((row) => isOwnNews(row) && !known.current.includes(row));
    known.current = rows;
    if (news) show(news.id);
  });
  useEffect(() => nextFrame(showOwn), [rows]);
}
