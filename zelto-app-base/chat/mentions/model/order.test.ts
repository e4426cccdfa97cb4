/*
 * Checks which conversations count as mentions and how they are ordered, including the fallbacks
 * for a missing reply or time. The records hold only the fields that the sort reads, hence the
 * casts.
 */
import { Map } from 'immutable';
import { expect, it } from 'vitest';
import type { ChatMessage, ConversationInfo, MessageThread } from 'zelto-app-base/model/records';
import { listMentions } from './order';

it('sorts mentions by their newest reply, and those without replies by their own time', () => {
  const conversation = (id: string, createdTimeMs?: number, conversationType = 'mentionroom') =>
    [id, { id, createdTimeMs, conversationType }] as unknown as [string, ConversationInfo];
  // The expected times are 40 for 'answered' from its reply, 30 for 'new', 20 for 'reply-not-here'
  // and 0 for 'timeless'. 'group' has the highest time, 50, so it would come first if the filter
  // let it through.
  const conversations = Map([
    conversation('timeless'),
    conversation('new', 30),
    conversation('answered', 10),
    conversation('reply-not-here', 20),
    conversation('group', 50, 'group'),
  ]);
  const thread = (id: string, lastMessageId: string) => [id, { lastMessageId }] as [string, MessageThread];
  // 'missing' has no entry in `messages`, so that thread must fall back to the mention's own time.
  const threads = Map([thread('answered', 'reply'), thread('reply-not-here', 'missing')]);
  const messages = Map([['reply', { createdTimeMs: 40 } as ChatMessage]]);
  expect(listMentions(conversations, threads, messages)).toEqual(['answered', 'new', 'reply-not-here', 'timeless']);
});
