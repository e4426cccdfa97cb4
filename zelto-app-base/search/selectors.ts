import { selectContacts } from 'zelto-app-base/people/selectors';
import { selectPostInfos } from 'zelto-app-base/posts/selectors';
import type { RootState } from 'zelto-app-base/store/types';

/** Whether a post was deleted or hidden, or its owner blocked, after it was added to a list. */
export function isPostGone(state: RootState, id: string, ownerId?: string): boolean {
  const post = selectPostInfos(state)?.get(id);
  const owner = selectContacts(state)?.get(ownerId ?? post?.owner?.id ?? '');
  return Boolean(post?.error || owner?.blocking || owner?.blocked);
}
