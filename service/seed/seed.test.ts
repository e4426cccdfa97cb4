// @vitest-environment node
import type { Attachment } from 'zelto-app-base/model/records';
import { expect, test } from 'vitest';
import { findPage } from '../pages';
import { seed } from './seed';

/**
 * Both tests share this data and only read it.
 */
const data = seed();

test('all references in the sample data are valid', () => {
  const places = [data.posts, data.comments, data.messages];
  // A missing id doesn't count as lost, so optional references pass.
  const isLost = (id?: string) => id && !places.some((contents) => contents.has(id));
  const notified = [...data.notifications.values()].flatMap(({ threadId, contentId }) => [threadId, contentId]);
  expect(notified.filter(isLost)).toEqual([]);

  const messages = [...data.messages.values()];
  expect(messages.filter(({ topicId }) => topicId && !data.topics.has(topicId))).toEqual([]);
  // A message is checked by `repliedThreadId`; `targetMessageId` counts when there is none.
  expect(messages.filter(({ repliedThreadId, targetMessageId }) => isLost(repliedThreadId ?? targetMessageId))).toEqual([]);

  const contents: { attachments?: Attachment[] }[] = [...data.posts.values(), ...data.comments.values(), ...messages];
  const attachments = contents.flatMap((content) => content.attachments ?? []);
  const addresses = attachments.flatMap(({ coverUrl = '', url = '' }) => [coverUrl, url]);
  // `/media/get/pho` yields `pho`, while an address without the marker yields undefined and drops
  // out.
  const codes = addresses.flatMap((address) => address.split('/media/get/')[1] ?? []);
  // Without this lower limit, the next check would pass on an empty list if the addresses took
  // another form.
  expect(codes.length).toBeGreaterThan(40);
  expect(codes.filter((code) => !data.media.has(code))).toEqual([]);
  const pages = addresses.flatMap((address) => address.split('/pages/')[1] ?? []);
  expect(pages.filter((name) => !findPage(name))).toEqual([]);
});

test('all content was written in the past by existing users', () => {
  const written = [data.posts, data.comments, data.messages].flatMap((contents) => [...contents.values()]);
  // Comment times are added to the time of the post, so too many minutes on a recent post would
  // end up in the future.
  const wrong = written.filter(({ ownerId, createdTime }) => createdTime > Date.now() || !data.users.has(ownerId));
  expect(wrong).toEqual([]);
});
