// @vitest-environment node
import type { Attachment } from 'zelto-app-base/model/records';
import { expect, test } from 'vitest';
import { findPage } from '../pages';
import { seed } from './seed';

const data = seed();

test('whatever the seeded content refers to is there', () => {
  const isKnown = (id: string | undefined) => !id || data.posts.has(id) || data.comments.has(id) || data.messages.has(id);
  const lost = [...data.notifications.values()].filter(({ threadId, contentId }) => !isKnown(threadId) || !isKnown(contentId));
  expect(lost).toEqual([]);

  const messages = [...data.messages.values()];
  const topics = messages.flatMap(({ topicId }) => topicId ?? []);
  expect(topics.filter((id) => !data.topics.has(id))).toEqual([]);
  expect(messages.filter(({ repliedThreadId, targetMessageId }) => !isKnown(repliedThreadId ?? targetMessageId))).toEqual([]);

  const contents: { attachments?: Attachment[] }[] = [...data.posts.values(), ...data.comments.values(), ...messages];
  const attachments = contents.flatMap((content) => content.attachments ?? []);
  const codes = attachments.flatMap(({ coverUrl, url }) => [coverUrl, url].flatMap((each) => each?.split('/media/get/')[1] ?? []));
  expect(codes.length).toBeGreaterThan(40);
  expect(codes.filter((code) => !data.media.has(code))).toEqual([]);
  const pages = attachments.flatMap(({ url }) => url?.split('/pages/')[1] ?? []);
  expect(pages.filter((name) => !findPage(name))).toEqual([]);
});

test('nothing was written in the future, and nobody unknown wrote it', () => {
  const written = [data.posts, data.comments, data.messages].flatMap((contents) => [...contents.values()]);
  const wrong = written.filter(({ ownerId, createdTime }) => createdTime > Date.now() || !data.users.has(ownerId));
  expect(wrong).toEqual([]);
});
