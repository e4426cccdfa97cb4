import type { ReactionType } from 'zelto-app-base/model/domain';
import { isIdentified } from 'zelto-app-base/model/identified';
import type {
  Attachment,
  CommentInfo,
  DeviceRecord,
  FeedTopic,
  HighlightReplys,
  PagingToken,
  PostInfo,
} from 'zelto-app-base/model/records';
import type { Profile } from 'zelto-app-base/people/state';
import { creation, endpoint, fields, idField, idsField, ifSet, once, type PayloadItem, wholeBody } from './endpoint';
import { paths } from './paths';
import { PatientRequest } from './request';

/** A null reply counts as an empty page; a reply without payload returns undefined. */
const page = <Page extends object>(body: { payload?: Page } | null): Partial<Page> | undefined => (body ? body.payload : {});

/** Returns one record for each item. Deleted content has only an id. */
const records = <Content extends { id: string }>(body: { payloads?: PayloadItem<Content>[] } | null) =>
  body?.payloads?.map(({ id, payload }) => ({ id, ...payload }) as Content);

/**
 * Returns the record as stored by the service. Undefined if the answer doesn't contain it, because then the result of
 * the request is unknown.
 */
function readStored<Content extends { id: string }>(body: PayloadItem<Content> | null): Content | undefined {
  const record = { id: body?.id, ...body?.payload };
  return body?.payload && isIdentified(record) ? (record as Content) : undefined;
}

const changedPost = (body: PayloadItem<PostInfo> | null): { feed?: PostInfo } => ({ feed: readStored(body) });

const changedComment = (body: PayloadItem<CommentInfo> | null): { comment?: CommentInfo } => ({
  comment: readStored(body),
});

interface Paging {
  nextToken?: PagingToken;
  /** Token for the previous page. */
  prevToken?: PagingToken;
  size?: number;
}

export interface PostQuery extends Paging {
  categories?: string[];
  sort?: string;
  /** What the posts belong to, and whether that is a user, a topic, a hashtag or a video. */
  target?: string;
  targetType?: string;
}

export interface PostPage {
  feeds?: PostInfo[];
  nextToken?: PagingToken;
  prevToken?: PagingToken;
}

const postQuery = fields<PostQuery>('nextToken', 'prevToken', 'size', 'sort', 'categories', 'target', 'targetType');

export const getPostList = endpoint(
  paths.getPostList,
  ({ size = 20, ...query }: PostQuery) => postQuery({ ...query, size }),
  page<PostPage>,
);
export const getPostInfos = endpoint(paths.getPostInfos, idsField, records<PostInfo>);

const steps = once(({ id, count = 1 }: { id: string; count?: number }) => ({ id, count }));

export const zelto = endpoint(paths.zelto, steps, changedPost);
export const coldIt = endpoint(paths.coldIt, steps, changedPost);
export const reactFeed = endpoint(
  paths.reactFeed,
  once(({ id, type = 'LIKE', cid }: { id: string; type?: ReactionType } & NewContent) => ({ id, type, cid })),
  changedPost,
  PatientRequest,
);
export const viewFeeds = endpoint(paths.viewFeeds, once(idsField));

interface PostContent {
  topicId?: string | null;
  title?: string | null;
  description?: string | null;
  attachments?: Attachment[] | null;
  device?: DeviceRecord;
  /** The room to post in. */
  roomId?: string | null;
}

const postContent = fields<PostContent>('topicId?', 'title?', 'description?', 'attachments?', 'device?', 'roomId?');

interface NewContent {
  /**
   * Id assigned by this device to something new, as for chat messages. Browsers repeat a request by themselves if the
   * connection is lost before the answer; the service then detects by this id that it already has the post or comment.
   */
  cid?: string;
}

/** Creates a post, or changes the one with the given id. */
export const postFeed = endpoint(
  paths.postFeed,
  ({ id, cid, ...content }: PostContent & NewContent & { id?: string }) => ({ id, cid, payload: postContent(content) }),
  changedPost,
);
export const deleteFeed = endpoint(paths.deleteFeed, idField);

/** Returns the comments on a post or the replies to a comment. */
export const getCommentList = endpoint(
  paths.getCommentList,
  fields<Paging & { threadId: string }>('threadId', 'size', 'nextToken', 'prevToken'),
  page<HighlightReplys>,
);
export const getCommentInfos = endpoint(paths.getCommentInfos, idsField, records<CommentInfo>);

interface CommentDraft extends NewContent {
  threadId: string;
  /** Id of the comment to change. */
  id?: string;
  message?: string | null;
  attachments?: Attachment[] | null;
  device?: DeviceRecord;
}

export const postComment = endpoint(
  paths.postComment,
  fields<CommentDraft>('threadId', 'message', 'id?', 'attachments?', 'device?', 'cid?'),
  changedComment,
);
export const reactComment = endpoint(
  paths.reactComment,
  once(({ id, type = 'NEUTRAL', cid }: { id: string; type?: ReactionType } & NewContent) => ({ id, type, cid })),
  changedComment,
  PatientRequest,
);
export const seenComments = endpoint(paths.seenComments, once(idsField));
export const deleteComment = endpoint(paths.deleteComment, idField);

interface Removal {
  id: string;
  reasonCode?: string | null;
  reason?: string | null;
}

const removal = fields<Removal>('id', 'reasonCode', 'reason');

/** Only for moderators. */
export const adminAbortFeed = endpoint(paths.adminAbortFeed, removal);
export const adminAbortComment = endpoint(paths.adminAbortComment, removal);

interface FeedTopicQuery {
  /** Null means the signed-in user. */
  userId?: string | null;
  size?: number;
  nextToken?: PagingToken;
}

export interface FeedTopicPage {
  topics?: FeedTopic[];
  nextToken?: PagingToken;
}

export const getFeedTopicList = endpoint(
  paths.getFeedTopicList,
  fields<FeedTopicQuery>('userId', 'size', 'nextToken'),
  page<FeedTopicPage>,
);

const topicContent = fields<Omit<FeedTopic, 'id'>>('name?', 'color?', 'reactions?');

/** Creates a topic, or changes the one with the given id. */
export const createFeedTopic = creation(
  paths.createFeedTopic,
  ({ id, name, color, reactions }: Partial<FeedTopic>) => ({
    id: ifSet(id),
    payload: name || color || reactions ? topicContent({ name, color, reactions }) : undefined,
  }),
  wholeBody<{ payload?: FeedTopic }>,
);

export interface SearchRequest {
  hint: string;
  filters: ('user' | 'feed')[];
  /** Both come from the previous page. */
  searchId?: string | null;
  nextToken?: PagingToken;
}

interface SearchResults {
  searchId?: string;
  totalSize?: number;
  nextToken?: PagingToken;
  /** People or posts, depending on the filter. */
  objects?: (Profile | PostInfo)[] | null;
}

export const searchContent = endpoint(
  paths.searchContent,
  fields<SearchRequest>('hint', 'filters', 'searchId?', 'nextToken?'),
  wholeBody<{ payload?: { results?: SearchResults[] } }>,
);
