/*
 * Dispatches one deletion for each list key; the map is immutable, so these changes can't disturb
 * the loop.
 */
import type { ThunkAction } from 'zelto-app-base/store/types';
import { deletePosts } from './state';

/** Removes posts from all lists. */
export function withdrawFromLists(postIds: string[]): ThunkAction<void> {
  return (dispatch, getState) => {
    for (const pageId of getState().pageState.pages.keys()) dispatch(deletePosts({ pageId, postIds }));
  };
}
