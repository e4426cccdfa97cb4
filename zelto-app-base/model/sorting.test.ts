/*
 * Runs the sorting and colour helpers on small hand-made records and compares the exact order of
 * ids or the exact colours. The tests share no records, and the one that depends on the current
 * time dates its posts relative to the clock.
 */
import { Map } from 'immutable';
import type { Contact } from 'zelto-app-base/people/state';
import { expect, test } from 'vitest';
import { getBlackOrWhiteColor, getOpositeColor, getTopicColor } from './colors';
import type { CommentInfo, PostInfo } from './records';
import { sort, sortComments, sortFeeds, sortMatchedFriends, sortReplys } from './sorting';

// Progress 0 still counts as uploading, while an undefined progress doesn't. The post that is
// exactly 180,000 ms old is already ranked by its `sortValue` of 5, between 9 and 1.
test('unpublished posts come first, then those published in the last three minutes', () => {
  const now = Date.now();
  const posts: PostInfo[] = [
    { id: 'low', sortValue: 1 },
    { id: 'high', sortValue: 9, progress: undefined },
    { id: 'settled', sortValue: 5, justPostTime: now - 180_000 },
    { id: 'failed', publishError: true, createdTimeMs: now - 2000 },
    { id: 'uploading', sortValue: 2, progress: 0, createdTimeMs: now },
    { id: 'posted', justPostTime: now - 120_000 },
    { id: 'just posted', justPostTime: now - 1000 },
  ];
  const postInfos = Map(posts.map((post) => [post.id, post]));
  const order = ['uploading', 'failed', 'just posted', 'posted', 'high', 'settled', 'low'];
  // The id without a post is left out of the result.
  expect(sortFeeds([...postInfos.keys(), 'unknown'], postInfos).map(({ id }) => id)).toEqual(order);
  expect(sortFeeds(['low', 'high'], postInfos, 'sortValue', true).map(({ id }) => id)).toEqual(['low', 'high']);
});

test('comments start with the highest value, replies with the oldest', () => {
  const comments = Map<string, CommentInfo>({
    a: { id: 'a', sortValue: 1, createdTimeMs: 3 },
    b: { id: 'b', sortValue: 3, createdTimeMs: 1 },
  });
  // Unlike posts, an id without a record stays in the list. It counts as 0, so it comes last here
  // and first among the replies, which are sorted upwards.
  expect(sortComments(['missing', 'a', 'b'], comments)).toEqual(['b', 'a', 'missing']);
  expect(sortReplys(['a', 'missing', 'b'], comments)).toEqual(['missing', 'b', 'a']);
  expect([sortComments(null, comments), sortReplys(['a'], null)]).toEqual([[], []]);
});

test('missing values count as 0, and equal ones keep their order', () => {
  const records = [{ id: 'a' }, { id: 'b', updateTime: 5 }, { id: 'c' }, { id: 'd', updateTime: 9 }];
  const byId = Map(records.map((record) => [record.id, record]));
  // The records a and c tie at 0 and stay in that order in both directions, so descending isn't
  // simply the ascending list reversed.
  expect(sort(byId, 'updateTime', false).keySeq().join('')).toBe('dbac');
  expect(
    sort(records, 'updateTime')
      .map(({ id }) => id)
      .join(''),
  ).toBe('acbd');
});

test('leaves out matches who became friends, are connected or blocked', () => {
  // The index serves as creation time: 'stranger' gets 0 and 'new' gets 4, so the newest match is
  // expected first.
  const matches = ['stranger', 'friend', 'connected', 'blocked', 'new'].map((id, createdTimeMs) => ({ id, createdTimeMs }));
  const contacts = Map<string, Contact>({
    friend: { id: 'friend', isFriend: true },
    connected: { id: 'connected', connect: true },
    blocked: { id: 'blocked', blocked: true },
  });
  expect(sortMatchedFriends(matches, contacts)?.map(({ id }) => id)).toEqual(['new', 'stranger']);
});

test('chooses a colour that is readable on the background', () => {
  // Wrapped in a function because `map` also passes the index, which would otherwise arrive as the
  // second colour.
  const readable = (color: string) => getOpositeColor(color, 'white', 'black', 'none');
  expect(['#FFF', '20303C', 'black', 'transparent', '#12345', ''].map(readable)).toEqual([
    'black',
    'white',
    'white',
    'black',
    'none',
    'none',
  ]);
  // Without colours to choose from, each channel is inverted: F0 is 240, and 255 - 240 = 15, which
  // is 0f.
  expect([getOpositeColor('#000000'), getOpositeColor('F0F0F0')]).toEqual(['#ffffff', '#0f0f0f']);
  expect([getBlackOrWhiteColor('#00AAAF'), getTopicColor('abc')]).toEqual(['#ffffff', '#FDDEB8']);
});
