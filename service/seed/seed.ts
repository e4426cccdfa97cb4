/*
 * Assembles the complete sample data in memory by calling one seeder after another on the same
 * `data` object, which they fill in place.
 */
import type { Data } from '../records';
import { seedConversations } from './conversations';
import { seededMedia } from './media';
import { seedNotifications } from './notifications';
import { seedPeople } from './people';
import { seedPosts } from './posts';
import { seedReviews } from './reviews';

/** Creates sample data: the people of a small town and their content, with times relative to now. */
export function seed(now = Date.now()): Data {
  // `media` is a copy, so entries added to this map don't reach the shared `seededMedia`.
  const data: Data = {
    users: new Map(),
    relations: new Map(),
    posts: new Map(),
    comments: new Map(),
    feedTopics: new Map(),
    notifications: new Map(),
    conversations: new Map(),
    topics: new Map(),
    messages: new Map(),
    streams: new Map(),
    media: new Map(seededMedia),
    uploads: new Map(),
    reviews: new Map(),
  };
  // People come first, because the posts, chats and reviews after them look up users.
  seedPeople(data, now);
  seedPosts(data, now);
  seedNotifications(data, now);
  seedConversations(data, now);
  seedReviews(data);
  return data;
}
