import type { ThunkAction } from 'zelto-app-base/store/types';
import { addPosts, deletePosts } from './state';

/** Removes something and returns a function that restores it. */
export type Withdrawal = ThunkAction<() => void>;

/** Removes posts from all lists. */
export function withdrawFromLists(ids: readonly string[]): Withdrawal {
  return (dispatch, getState) => {
    const lists = [...getState().pageState.pages.values()]
      .map(({ pageId, feeds }) => ({ pageId, postIds: ids.filter((id) => feeds.has(id)) }))
      .filter(({ postIds }) => postIds.length);
    for (const list of lists) dispatch(deletePosts(list));
    return () => {
      for (const { pageId, postIds } of lists) dispatch(addPosts({ pageId, feeds: postIds.map((id) => ({ id })) }));
    };
  };
}
