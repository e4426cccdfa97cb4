import type { ReactionType } from 'zelto-app-base/model/domain';
import type {
  Attachment,
  CommentInfo,
  DeviceRecord,
  FeedTopic,
  HighlightReplys,
  PostInfo,
} from 'zelto-app-base/model/records';
import type { PagingToken, Profile } from 'zelto-app-base/people/state';
import { endpoint, idField, idsField, ifSet, type PayloadItem, wholeBody } from './endpoint';
import { paths } from './paths';

const page = <Page extends object>(body: { payload?: Page } | null): Partial<Page> | undefined =>
  body ? body.payload : {};

/** One record an item. Of content that is gone there is the id alone. */
const records = <Content extends { id: string }>(body: { payloads?: PayloadItem<Content>[] } | null) =>
  body?.payloads?.map(({ id, payload }) => ({ id, ...payload }) as Content);

interface Changed<Content> {
  id: string;
  payload?: Content;
}

const changedPost = (body: Changed<PostInfo> | null): { id?: string; feed?: PostInfo } =>
  body ? { id: body.id, feed: body.payload } : {};

const changedComment = (body: Changed<CommentInfo> | null): { id?: string; comment?: CommentInfo } =>
  body ? { id: body.id, comment: body.payload } : {};

interface Paging {
  nextToken?: PagingToken;
  /** Asks for the page before. */
  prevToken?: PagingToken;
  size?: number;
}

export interface PostQuery extends Paging {
  categories?: string[];
  sort?: string;
  /** What the posts are about, and whether that is a user, a topic, a hashtag or a video. */
  target?: string;
  targetType?: string;
}

export interface PostPage {
  feeds?: PostInfo[];
  nextToken?: PagingToken;
  prevToken?: PagingToken;
}

export const getPostList = endpoint(
  paths.getPostList,
  ({ nextToken, prevToken, size = 20, sort, categories, target, targetType }: PostQuery) =>
    ({ nextToken, prevToken, size, sort, categories, target, targetType }),
  page<PostPage>,
);
export const getPostInfos = endpoint(paths.getPostInfos, idsField, records<PostInfo>);

interface Steps {
  id: string;
  count?: number;
}

const steps = ({ id, count = 1 }: Steps) => ({ id, count });

export const zelto = endpoint(paths.zelto, steps, changedPost);
export const coldIt = endpoint(paths.coldIt, steps, changedPost);
export const reactFeed = endpoint(
  paths.reactFeed,
  ({ id, type = 'LIKE' }: { id: string; type?: ReactionType }) => ({ id, type }),
  changedPost,
);
export const viewFeeds = endpoint(paths.viewFeeds, idsField);

interface PostDraft {
  /** Of the post that is edited. */
  id?: string;
  topicId?: string | null;
  title?: string | null;
  description?: string | null;
  attachments?: Attachment[] | null;
  device?: DeviceRecord;
  /** The room that the post goes to. */
  roomId?: string | null;
}

export const postFeed = endpoint(
  paths.postFeed,
  ({ id, topicId, title, description, attachments, device, roomId }: PostDraft) => ({
    id,
    payload: {
      topicId: ifSet(topicId),
      title: ifSet(title),
      description: ifSet(description),
      attachments: ifSet(attachments),
      device: ifSet(device),
      roomId: ifSet(roomId),
    },
  }),
  changedPost,
);
export const deleteFeed = endpoint(paths.deleteFeed, idField);

/** Of a post, or the replies to a comment. */
export const getCommentList = endpoint(
  paths.getCommentList,
  ({ threadId, size, nextToken, prevToken }: Paging & { threadId: string }) =>
    ({ threadId, size, nextToken, prevToken }),
  page<HighlightReplys>,
);
export const getCommentInfos = endpoint(paths.getCommentInfos, idsField, records<CommentInfo>);

interface CommentDraft {
  threadId: string;
  /** Of the comment that is edited. */
  id?: string;
  message?: string | null;
  attachments?: Attachment[] | null;
  device?: DeviceRecord;
}

export const postComment = endpoint(
  paths.postComment,
  ({ threadId, message, id, attachments, device }: CommentDraft) => ({
    threadId,
    message,
    id: ifSet(id),
    attachments: ifSet(attachments),
    device: ifSet(device),
  }),
  changedComment,
);
export const reactComment = endpoint(
  paths.reactComment,
  ({ id, type = 'NEUTRAL' }: { id: string; type?: ReactionType }) => ({ id, type }),
  changedComment,
);
export const seenComments = endpoint(paths.seenComments, idsField);
export const deleteComment = endpoint(paths.deleteComment, idField);

interface Removal {
  id: string;
  reasonCode?: string | null;
  reason?: string | null;
}

const removal = ({ id, reasonCode, reason }: Removal) => ({ id, reasonCode, reason });

/** Moderators only. */
export const adminAbortFeed = endpoint(paths.adminAbortFeed, removal);
export const adminAbortComment = endpoint(paths.adminAbortComment, removal);

export interface FeedTopicPage {
  topics?: FeedTopic[];
  nextToken?: PagingToken;
}

/** Null stands for the signed-in user. */
export const getFeedTopicList = endpoint(
  paths.getFeedTopicList,
  ({ userId, size, nextToken }: Omit<Paging, 'prevToken'> & { userId?: string | null }) =>
    ({ userId, size, nextToken }),
  page<FeedTopicPage>,
);

/** With the id of a topic, changes it. */
export const createFeedTopic = endpoint(
  paths.createFeedTopic,
  ({ id, name, color, reactions }: Partial<FeedTopic>) => ({
    id: ifSet(id),
    payload:
      name || color || reactions
        ? { name: ifSet(name), color: ifSet(color), reactions: ifSet(reactions) }
        : undefined,
  }),
  wholeBody<{ payload?: FeedTopic }>,
);

interface Search {
  hint: string;
  filters: ('user' | 'feed')[];
  /** Both from the page before. */
  searchId?: string | null;
  nextToken?: PagingToken;
}

interface SearchResults {
  searchId?: string;
  totalSize?: number;
  nextToken?: PagingToken;
  /** People or posts, as the filter says. */
  objects?: (Profile | PostInfo)[];
}

export const searchContent = endpoint(
  paths.searchContent,
  ({ hint, filters, searchId, nextToken }: Search) => ({
    hint,
    filters,
    searchId: ifSet(searchId),
    nextToken: ifSet(nextToken),
  }),
  wholeBody<{ payload?: { results?: SearchResults[] } }>,
);
