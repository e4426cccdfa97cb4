import { Suspense } from 'react';
import { useSelector } from 'react-redux';
import { BOTTOM_BAR_SHADOW } from 'common-components/theme/styles';
import { lazyPart } from 'platform/scripts';
import { hasWrittenComment } from 'zelto-app-base/comments/selectors';
import type { RootState } from 'zelto-app-base/store/types';

const CommentInput = lazyPart(() => import('./CommentInput').then((module) => module.CommentInput));

/** The input bar of a deleted post or comment while it contains a text, so that the user can copy that. */
export function UnsentCommentInput({ id }: { id: string }) {
  const isWritten = useSelector((state: RootState) => hasWrittenComment(state, id));
  if (!isWritten) return null;
  return (
    <Suspense>
      <CommentInput id={id} style={BOTTOM_BAR_SHADOW} />
    </Suspense>
  );
}
