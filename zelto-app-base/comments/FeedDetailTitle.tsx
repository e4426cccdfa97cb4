/*
 * Builds the title of the detail page from a count in the store. The content type decides both
 * where the count is read, from the comments or the posts, and which pair of labels goes with it.
 */
import { useSelector } from 'react-redux';
import { isValidCommentInfo, isValidFeedInfo } from 'zelto-app-base/model/attachments';
import { numberToDecimal } from 'zelto-app-base/model/numbers';
import { TextTitle } from 'zelto-app-base/navigation/TextTitle';
import { selectPostInfos } from 'zelto-app-base/posts/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import { commonLabels } from 'zelto-app-base/strings/common';
import type { FeedDetailProps } from './FeedDetailPage';
import { selectCommentInfos } from './selectors';

function countComments(state: RootState, { id, contentType }: FeedDetailProps): number {
  if (contentType === 'comment') {
    const comment = selectCommentInfos(state)?.get(id);
    // A comment that is absent, invalid or without a total gives 0, so the title never shows
    // undefined or false.
    return (isValidCommentInfo(comment) && comment?.totalReplys) || 0;
  }
  const post = selectPostInfos(state)?.get(id);
  return (isValidFeedInfo(post) && post?.totalReplys) || 0;
}

/** Shows the number of comments on the post, or of replies to the comment. */
export function FeedDetailTitle(props: FeedDetailProps) {
  const count = useSelector((state: RootState) => countComments(state, props));
  const { comment, comments, reply, replies } = commonLabels;
  const [one, many] = props.contentType === 'comment' ? [reply, replies] : [comment, comments];
  // For 0 the title is the singular label alone, for 1 the number with the singular, and from 2 on
  // the number with the plural.
  const label = count > 1 ? many : one;
  return <TextTitle text={count > 0 ? `${numberToDecimal(count)} ${label}` : label} />;
}
