/*
 * Serves the feed: it lists, publishes and edits posts, keeps their topics, and records reactions,
 * heat and views. Requests change the stored post in place, and most answer with `postReply`,
 * which computes heat, comment counts and recent activities anew for the caller. New posts are
 * built by `addPost`. A reaction can also make a post hot, which is announced to the author's
 * followers.
 */
import { randomUUID } from 'node:crypto';
import {
  ACTIVITY_COMMENT,
  ACTIVITY_COMMENT_REPLY,
  ACTIVITY_REACTION,
  MEDIA_TYPE_VIDEO,
  REACTION_SHARE,
  type ReactionType,
} from 'zelto-app-base/model/domain';
import { NOTIFICATION_ACTION_HOT_FEED } from 'zelto-app-base/model/notifications';
import type { PostActivity, PostInfo, ReactionCounts } from 'zelto-app-base/model/records';
import { keepAttachments } from './attachments';
import {
  abortContent,
  checkLength,
  allComments,
  checkOwner,
  contentFields,
  countReactions,
  findContent,
  isVisible,
  mentionedPeople,
  plainText,
  react,
  removeContent,
} from './contents';
import { ageInMs, type Call, type Endpoints, isoTime, payload, payloads } from './endpoint';
import { notify } from './notifications';
import { page, type PageRequest } from './paging';
import type { Data, FeedTopic, Post } from './records';
import { isBlocked, isFollowing, knownPeople } from './relations';

const ACTIVITIES = 10;

const sum = (counts: ReactionCounts) => Object.values(counts).reduce((total, count) => total + count, 0);

/**
 * An interim form that keeps the raw owner id and time, which `activities` needs for filtering and
 * sorting before it replaces them with `owner` and `ageInMs`.
 */
interface Activity extends Omit<PostActivity, 'owner' | 'ageInMs'> {
  ownerId: string;
  time: number;
}

/** The actions of others on a post, latest first. */
function activities(call: Call, post: Post): PostActivity[] {
  const { data, user } = call;
  const answers = allComments(call, post.id).map(({ id, ownerId, fatherId, createdTime }): Activity => ({
    id,
    ownerId,
    type: fatherId ? ACTIVITY_COMMENT_REPLY : ACTIVITY_COMMENT,
    contentId: id,
    threadId: fatherId ?? post.id,
    time: createdTime,
  }));
  // Reactions are stored by user and have no id of their own, so one is made from the post and the
  // user. `last` is missing for somebody who has only shared the post, which then shows as a
  // share.
  const reactions = [...post.reactions].map(([ownerId, { last = REACTION_SHARE, time }]): Activity => ({
    id: `${post.id} ${ownerId}`,
    ownerId,
    type: ACTIVITY_REACTION,
    reactionType: last,
    time,
  }));
  // Filtering comes before the cut, so that the caller's own actions and those of blocked people
  // don't take up any of the ten places.
  return [...answers, ...reactions]
    .filter(({ ownerId }) => ownerId !== user.id && !isBlocked(data, user.id, ownerId))
    .sort((one, other) => other.time - one.time)
    .slice(0, ACTIVITIES)
    .map(({ ownerId, time, ...activity }) => ({
      ...activity,
      owner: { id: ownerId, name: data.users.get(ownerId)?.name },
      ageInMs: ageInMs(time),
    }));
}

/** From 0 to 100, rising more and more slowly. */
function heatOf(call: Call, post: Post): number {
  // A comment or reply weighs as much as two reactions. 5 reactions, 10 comments and a manual heat
  // of 15 make 5 + 20 + 15 = 40 points.
  const points = sum(countReactions(post.reactions)) + 2 * allComments(call, post.id).length + post.heat;
  // 40 points give 4000 / 100 = 40, 60 points give 50 and 540 give 90, so 100 is approached ever
  // more slowly. Points can be negative through `coldIt`: the inner limit keeps the divisor at 60
  // or more, even at -60 points, and the outer one turns the result into 0.
  return Math.max(0, Math.round((100 * points) / (Math.max(0, points) + 60)));
}

function topicReply(topic: FeedTopic) {
  const { ownerId: _, lastUsedTime, ...fields } = topic;
  return { ...fields, lastUsedTime: isoTime(lastUsedTime) };
}

/**
 * Gives undefined if the topic isn't found or has no reactions to offer. `getFeedTopicList` still
 * lists a topic without reactions.
 */
function topicOf({ data }: Call, { topicId = '' }: Post) {
  const topic = data.feedTopics.get(topicId);
  return topic?.reactions.length ? topicReply(topic) : undefined;
}

export function postReply(call: Call, post: Post): PostInfo & { createdTime: string } {
  // Holds comments and replies together. With 3 comments and 2 replies to them, `numberOfReplys`
  // is 3 and `totalReplys` is 5.
  const comments = allComments(call, post.id);
  return {
    ...contentFields(call, post),
    title: post.title,
    description: post.description,
    topic: topicOf(call, post),
    scope: 'PUBLIC',
    visibility: 'PUBLIC',
    views: post.views,
    heat: heatOf(call, post),
    numberOfReplys: comments.filter(({ fatherId }) => !fatherId).length,
    totalReplys: comments.length,
    activities: activities(call, post),
    createdTime: isoTime(post.createdTime),
  };
}

const withPost = (call: Call, post: Post) => ({ id: post.id, payload: postReply(call, post) });

interface FeedRequest extends PageRequest {
  sort?: string;
  target?: string;
  targetType?: string;
}

/**
 * The line break keeps the title's last word apart from the description: "#tea" and "time" must
 * not become the hashtag "#teatime".
 */
export const textOf = ({ title = '', description = '' }: Post) => `${title}\n${description}`;

function isAbout(post: Post, { sort, target = '', targetType }: FeedRequest): boolean {
  // Without a target, the other fields are ignored and every post matches.
  if (!target) return true;
  // Decides before `targetType` is looked at; the target is a person's id here.
  if (sort === 'mentioned') return mentionedPeople(textOf(post)).includes(target);
  switch (targetType) {
    case 'topic':
      return post.topicId === target;
    // The target only has to be present; its value isn't compared.
    case 'video':
      return post.attachments.some(({ type }) => type === MEDIA_TYPE_VIDEO);
    case 'hashtag': {
      // Takes letters and digits of any script, and ends at other characters: "#trà-sữa" gives
      // "#trà". The "#" is part of each tag, so the target needs it too. Without tags, `match`
      // returns null, hence the empty list.
      const tags = textOf(post).match(/#[\p{L}\p{N}_]+/gu) ?? [];
      return tags.some((tag) => tag.toLowerCase() === target.toLowerCase());
    }
    // Any other type, or none, takes the target as the author's id.
    default:
      return post.ownerId === target;
  }
}

interface PostRequest {
  id?: string;
  payload: Partial<Pick<Post, 'topicId' | 'title' | 'description' | 'attachments' | 'device' | 'roomId'>>;
}

/** A post becomes hot with its third reaction, and its author's followers are notified. */
const isHot = ({ reactions }: Post) => sum(countReactions(reactions)) >= 3;

/**
 * Sent as a push message only, so followers without a connected device miss it. The title is the
 * author's name; the text falls back to the description if the post has no title.
 */
function announceHotPost({ data, pushes }: Call, post: Post): void {
  const followers = knownPeople(data).filter(({ id }) => isFollowing(data, id, post.ownerId));
  pushes.send(
    followers.map(({ id }) => id),
    NOTIFICATION_ACTION_HOT_FEED,
    {
      threadId: post.id,
      title: data.users.get(post.ownerId)?.name,
      body: plainText(post.title || post.description).slice(0, 120),
    },
  );
}

/**
 * Steps may be negative, and the stored sum has no lower limit; only `heatOf` limits what is
 * shown. They are points, not percent: 3 steps on a post with 0 points show as 300 / 63, rounded
 * to 5.
 */
function changeHeat(call: Call<{ id: string }>, steps: number) {
  const post = findContent(call.data.posts, call.request.id);
  post.heat += steps;
  return withPost(call, post);
}

/**
 * Given fields replace the defaults, so a caller can set its own `id` or `createdTime`. A key
 * passed as undefined also replaces its default, so leave such keys out.
 */
export function addPost(data: Data, content: Pick<Post, 'ownerId' | 'attachments'> & Partial<Post>): Post {
  const post: Post = {
    id: randomUUID(),
    createdTime: Date.now(),
    reactions: new Map(),
    hiddenFor: new Set(),
    views: 0,
    heat: 0,
    ...content,
  };
  data.posts.set(post.id, post);
  return post;
}

export const postEndpoints = {
  getPostList(call: Call<FeedRequest>) {
    const { data, request } = call;
    const posts = [...data.posts.values()].sort((one, other) => other.createdTime - one.createdTime);
    if (request.sort === 'hotest') {
      // Computed once per post, since sorting compares each post several times and `heatOf` goes
      // through its comments. Equally hot posts stay in the order of the first sort, newest first.
      const heat = new Map(posts.map((post) => [post, heatOf(call, post)]));
      posts.sort((one, other) => heat.get(other)! - heat.get(one)!);
    }
    const { items, nextToken } = page(posts, request, (post) => isVisible(call, post) && isAbout(post, request));
    return payload({ feeds: items.map((post) => postReply(call, post)), nextToken, prevToken: null });
  },

  getPostInfos: (call: Call<{ ids: string[] }>) =>
    payloads(call.request.ids, (id) => {
      // A post that the caller can't see gives the same result as an unknown id.
      const post = call.data.posts.get(id);
      return post && isVisible(call, post) ? postReply(call, post) : undefined;
    }),

  postFeed(call: Call<PostRequest>) {
    const { data, user, request } = call;
    const { topicId, title, description, attachments, device, roomId } = request.payload;
    checkLength(title, 'title');
    checkLength(description);
    // Leaves out `device` and `roomId`, so that an edit keeps those from the first publication.
    const content = { topicId, title, description, attachments: keepAttachments(data, attachments) };
    if (request.id) {
      const post = findContent(data.posts, request.id);
      checkOwner(call, post);
      // Undefined fields are copied as well, so an edit without a title erases the title: the
      // request has to carry the whole content. Returning here also means that edits don't notify
      // mentioned people.
      return withPost(call, Object.assign(post, content));
    }
    const post = addPost(data, { ...content, ownerId: user.id, device, roomId });
    // Somebody mentioned in both title and description is notified once.
    const mentioned = new Set(mentionedPeople(textOf(post)));
    for (const personId of mentioned) notify(call, personId, { type: 'feed-mention', threadId: post.id });
    return withPost(call, post);
  },

  getFeedTopicList({ data, user, request }: Call<PageRequest & { userId?: string | null }>) {
    // Both null and a missing id mean the caller.
    const ownerId = request.userId ?? user.id;
    const latest = [...data.feedTopics.values()].sort((one, other) => other.lastUsedTime - one.lastUsedTime);
    const { items, nextToken } = page(latest, request, (topic) => topic.ownerId === ownerId);
    return payload({ topics: items.map(topicReply), nextToken });
  },

  createFeedTopic({ data, user, request }: Call<{ payload: Pick<FeedTopic, 'name' | 'color' | 'reactions'> }>) {
    // The id, owner and time come after the request's fields, so that the request can't replace
    // them.
    const topic: FeedTopic = { ...request.payload, id: randomUUID(), ownerId: user.id, lastUsedTime: Date.now() };
    data.feedTopics.set(topic.id, topic);
    return payload(topicReply(topic));
  },

  reactFeed(call: Call<{ id: string; type: ReactionType }>) {
    const { data, user, request } = call;
    const post = findContent(data.posts, request.id);
    // Has to be read before `react` changes the reactions in place. Going from 2 reactions to 3 is
    // announced, while going from 3 to 4 isn't, because the post was hot already.
    const wasHot = isHot(post);
    react(post.reactions, user.id, request.type);
    // The count is of people, not of single reactions, and leaves out the author: if the author
    // and two others have reacted, it is 2.
    notify(call, post.ownerId, {
      type: 'feed-reaction',
      threadId: post.id,
      reactionType: request.type,
      reactionsCount: [...post.reactions.keys()].filter((id) => id !== post.ownerId).length,
    });
    if (!wasHot && isHot(post)) announceHotPost(call, post);
    return withPost(call, post);
  },

  zelto: (call: Call<{ id: string; count: number }>) => changeHeat(call, call.request.count),
  coldIt: (call: Call<{ id: string; count: number }>) => changeHeat(call, -call.request.count),

  viewFeeds({ data, request }: Call<{ ids: string[] }>) {
    // Unknown ids are skipped, and an id that is given twice counts as two views.
    for (const id of request.ids) {
      const post = data.posts.get(id);
      if (post) post.views += 1;
    }
  },

  deleteFeed: (call: Call<{ id: string }>) => removeContent(call, call.data.posts.get(call.request.id)),

  adminAbortFeed(call: Call<{ id: string }>) {
    const post = findContent(call.data.posts, call.request.id);
    abortContent(call, post);
    notify(call, post.ownerId, { type: 'system-alert', alertType: 'feed-invalid', threadId: post.id });
  },
} satisfies Endpoints;
