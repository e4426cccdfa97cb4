/*
 * Checks the one-line summaries against exact English sentences, first for ordinary messages and
 * then for system events. Each table row holds the expected text and the fields that matter; the
 * test adds the rest of the message.
 */
import { beforeAll, expect, test } from 'vitest';
import { encodePeopleTag } from 'zelto-app-base/model/peopleTags';
import type { ChatMessage } from 'zelto-app-base/model/records';
import { setLanguage } from 'zelto-app-base/strings/language';
import { summarize } from './summary';

// The expected sentences are English, so the language must be set before any case runs.
beforeAll(() => setLanguage('en'));

/**
 * Summaries name people by encoded tags, not plain names, so the expected sentences are built with
 * the same encoder.
 */
const lan = encodePeopleTag({ id: 'lan' });
const minh = encodePeopleTag({ id: 'minh' });
const image = { type: 'image', url: 'a.jpg' } as const;
const video = { type: 'video', mediaCode: 'clip' } as const;
const web = { type: 'web', url: 'https://vnexpress.net' } as const;

// The rows cover precedence as well as wording. Deletion beats text and attachments, a voice
// message beats a photo listed before it, and the photo with order 1 beats the video with order 2.
// Without orders the first one listed wins. A web attachment without an address is skipped, so the
// text is shown.
test.each<[string, Partial<ChatMessage>]>([
  ['Xin chào', { text: '  Xin chào\n' }],
  ['', { text: '  ' }],
  ['Message was deleted', { status: 'deleted', text: 'Lộn nhóm', attachments: [image] }],
  ['Sent voice message', { attachments: [image, { type: 'audio', url: 'a.m4a' }] }],
  ['Sending voice message', { status: 'sending', attachments: [{ type: 'audio', mediaCode: 'note' }] }],
  [
    'Sent photo',
    {
      attachments: [
        { ...video, order: 2 },
        { ...image, order: 1 },
      ],
    },
  ],
  ['Sent video', { attachments: [video, image] }],
  ['Sent photo', { attachments: [{ url: 'without-a-type.jpg' }] }],
  ['Sent a web link', { text: 'Đọc nè https://vnexpress.net', attachments: [web] }],
  ['Đọc nè', { text: 'Đọc nè', attachments: [{ type: 'web' }] }],
  ['Sent sticker', { attachments: [{ type: 'sticker', url: '3.png' }] }],
])('summarizes a message as "%s"', (summary, message) => expect(summarize({ id: 'a', ...message })).toBe(summary));

/**
 * Same title but another color, which selects the color sentence. The rows below change single
 * fields to reach the other outcomes.
 */
const topic = { owner: 'lan', topicId: 't', title: 'Ăn', color: 'red', oldTitle: 'Ăn', oldColor: 'blue' };

// A title containing {0} must stay as it is and not be filled in again, and the control characters
// around the name must disappear. Missing fields and unknown codes give an empty string;
// "constructor" checks that names inherited by every object don't count as events.
test.each<[string, string, ChatMessage['data']]>([
  [`${minh} added to group by ${lan}`, 'member-added', { owner: 'lan', addedMember: 'minh' }],
  [`${lan} removed ${minh} from group`, 'member-removed', { owner: 'lan', removedMember: 'minh' }],
  ['', 'member-removed', { owner: 'lan' }],
  [`${lan} changed chat group name to "{0} Hội"`, 'conversation-title-changed', { owner: 'lan', title: `{0} \u0080Hội\u0081` }],
  [`${lan} change topic color`, 'topic-title-changed', topic],
  [`${lan} edited topic`, 'topic-title-changed', { ...topic, oldTitle: 'Uống' }],
  ['', 'topic-title-changed', { ...topic, oldColor: undefined }],
  ['', 'stream-publish', { owner: 'lan' }],
  ['', 'constructor', { owner: 'lan' }],
])('summarizes an event as "%s"', (summary, code, data) =>
  expect(summarize({ id: 'a', type: 'system', code, data })).toBe(summary),
);
