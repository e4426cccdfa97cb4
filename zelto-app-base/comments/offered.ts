export { openFeedDetail } from './openers';
export { getCommentInfos, reactComment, seenComments } from './operations';
export { loadComments, loadNextComments } from './threads/operations';
