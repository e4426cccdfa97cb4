/*
 * Stores the topics, posts and comments of the feed, with reactions spread over time. `seedPosts`
 * handles the topics, then each post followed by its comments, and `seedComment` calls itself for
 * replies. Post times count back from `now`, whereas comments and replies count forward from the
 * post. Users have to exist already, because reactions are given by known people and mentions are
 * looked up by id.
 */
import { type ReactionType, TIME_DAY, TIME_HOUR, TIME_MIN } from 'zelto-app-base/model/domain';
import { encodePeopleTag } from 'zelto-app-base/model/peopleTags';
import type { DeviceRecord, ReactionCounts } from 'zelto-app-base/model/records';
import { react } from '../contents';
import type { Data, Post, Reactions } from '../records';
import { knownPeople } from '../relations';
import { type CommentSeed, POSTS, type PostSeed, TOPICS } from './feed';

const DEVICES: DeviceRecord[] = [
  { manufacturer: 'Samsung', os: 'Android', model: 'SM-A546E', isTablet: false },
  { manufacturer: 'Apple', os: 'iOS', model: 'iPhone 13', isTablet: false },
  { manufacturer: 'Xiaomi', os: 'Android', model: 'Redmi Note 12', isTablet: false },
  { manufacturer: 'Apple', os: 'iOS', model: 'iPad Air', isTablet: true },
];

/**
 * The length of the id picks the device, so a person keeps the same one: `lan` gives 3, the iPad,
 * and `minh` gives 0, the Samsung.
 */
const deviceOf = (userId: string) => DEVICES[userId.length % DEVICES.length];

/** Replaces "@lan" by a mention. */
export const withTags = (data: Data, text = '') =>
  text.replace(/@(\w+)/g, (name, id: string) => encodePeopleTag(data.users.get(id)) || name);

/** Distributes reactions among people. Lan is left out, since developers sign in as her. */
export function distributeReactions(data: Data, counts: ReactionCounts, ownerId: string, from: number, until: number): Reactions {
  const reactions: Reactions = new Map();
  const people = knownPeople(data).filter(({ id }) => id !== ownerId && id !== 'lan');
  const kinds = Object.entries(counts) as [ReactionType, number][];
  // `{ LIKE: 2, WOW: 1 }` becomes LIKE, LIKE, WOW.
  const types = kinds.flatMap(([type, count]) => Array<ReactionType>(count).fill(type));
  types.forEach((type, index) => {
    // The times lie between the limits: three reactions within a minute come after 15, 30 and 45
    // seconds.
    const time = from + ((index + 1) * (until - from)) / (types.length + 1);
    // Steps of 7 mix the people. Nobody repeats until the others have had a turn, unless the
    // number of people is a multiple of 7.
    react(reactions, people[(index * 7) % people.length]!.id, type, time);
  });
  return reactions;
}

function seedComment(data: Data, seed: CommentSeed, id: string, post: Post, fatherId?: string): void {
  const [ownerId, minutes, text, replies = [], attachments = []] = seed;
  const createdTime = post.createdTime + minutes * TIME_MIN;
  // The likes vary with the minutes, which must be whole numbers: 12 gives 84 % 5, so four likes.
  data.comments.set(id, {
    id,
    ownerId,
    postId: post.id,
    fatherId,
    message: withTags(data, text),
    attachments,
    device: deviceOf(ownerId),
    createdTime,
    reactions: distributeReactions(data, { LIKE: (minutes * 7) % 5 }, ownerId, createdTime, createdTime + TIME_MIN),
    hiddenFor: new Set(),
  });
  replies.forEach((reply, index) => seedComment(data, reply, `${id}-${index + 1}`, post, id));
}

function seedPost(data: Data, seed: PostSeed, id: string, now: number): void {
  const { by: ownerId, hours, title, text, attachments = [], topicId, views = 0, reactions = {}, comments = [] } = seed;
  const createdTime = now - hours * TIME_HOUR;
  // For a post younger than six hours, `now` ends the reactions, so that none lies in the future.
  const post: Post = {
    id,
    ownerId,
    title,
    description: withTags(data, text),
    attachments,
    topicId,
    device: deviceOf(ownerId),
    createdTime,
    reactions: distributeReactions(data, reactions, ownerId, createdTime, Math.min(now, createdTime + TIME_DAY / 4)),
    hiddenFor: new Set(),
    views,
    heat: 0,
  };
  data.posts.set(id, post);
  comments.forEach((comment, index) => seedComment(data, comment, `${id}-${index + 1}`, post));
}

export function seedPosts(data: Data, now: number): void {
  for (const topic of TOPICS) data.feedTopics.set(topic.id, { ...topic, lastUsedTime: now - TIME_DAY });
  // A post with its own id still uses up its number.
  POSTS.forEach((seed, index) => seedPost(data, seed, seed.id ?? `vop-${index + 1}`, now));
}
