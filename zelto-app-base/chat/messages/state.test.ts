/*
 * Checks the reducer that holds messages and threads by running lists of actions through it and
 * comparing the resulting state. Messages are stored once by id, while each thread has its own
 * rows, newest first, so a message can be stored without being listed or be listed in several
 * threads. The tests cover how copies merge, where rows go, how replies and locally sent messages
 * move, and what is removed. Several groups share a state built beforehand, which works because a
 * reduction returns a new state and leaves the old one as it was. Row keys tell a plain message
 * ("a") from one shown with its replies ("thread:a").
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import * as actions from 'zelto-app-base/chat/actions';
import type { ConversationAction } from 'zelto-app-base/chat/model/actionTypes';
import type { ChatMessageWire } from 'zelto-app-base/model/records';
import { getEntryKey } from './model/threads';
import { type MessageState, messageStateReducer } from './state';

/**
 * Ages and expected times are offsets from this moment, so results don't depend on when the tests
 * run.
 */
const NOW = 1_700_000_000_000;

/**
 * Applies the actions from left to right. An `undefined` state is still passed on as the start
 * value, so the reducer begins with its own initial state.
 */
const reduce = (state: MessageState | undefined, ...list: ConversationAction[]): MessageState =>
  list.reduce<MessageState | undefined>(messageStateReducer, state) as MessageState;

/** The rows of a list, newest first. */
const rowsOf = ({ threads }: MessageState, id = 'c') => threads.get(id)?.messageIds.map(getEntryKey) ?? [];

/** A message written the given number of minutes ago. */
const message = (id: string, minutes: number, fields?: Partial<ChatMessageWire>): ChatMessageWire => ({
  id,
  conversationId: 'c',
  ownerId: 'minh',
  createdTimeMs: NOW - minutes * 60_000,
  ...fields,
});

/**
 * The newest page of conversation "c". It has no `prevToken`; tests that need one build the action
 * themselves.
 */
const page = (...messages: ChatMessageWire[]) => actions.addMessages({ threadId: 'c', messages, refresh: true });

// The returned function runs after each test. States built directly in a `describe` are made
// before this clock is set, so anything that depends on the current time belongs inside a test.
beforeEach(() => {
  vi.useFakeTimers({ now: NOW });
  return () => vi.useRealTimers();
});

describe('a copy of a message', () => {
  // The starting point of the cases below. The text and the progress are there to show which
  // fields survive a copy that lacks them.
  const held = reduce(undefined, actions.updateMessages([message('a', 1, { text: 'Chào', uploadProgress: 40 })]));

  it.each<[string, Partial<ChatMessageWire>, object]>([
    [
      'keeps fields that the copy lacks',
      { status: 'fail', text: undefined },
      { status: 'fail', text: 'Chào', uploadProgress: 40 },
    ],
    ['clears fields that are null', { uploadProgress: null }, { text: 'Chào', uploadProgress: undefined }],
    ['replaces whole records', { reactions: { LOVE: 1 } }, { reactions: { LOVE: 1 } }],
    ['ignores an invalid time', { createdTime: 'gestern' }, { createdTimeMs: NOW - 60_000 }],
    [
      'turns a link into an attachment',
      { text: 'Xem https://vek.example/a đi' },
      {
        text: 'Xem  đi',
        attachments: [{ type: 'web', url: 'https://vek.example/a' }],
      },
    ],
    [
      'prefers a video to other links, which stay in the text',
      { text: 'https://vek.example/a https://www.youtube.com/watch?v=dQw4w9WgXcQ' },
      {
        text: 'https://vek.example/a',
        attachments: [{ type: 'video', provider: 'youtube', url: 'https://www.youtube.com/watch?v=dQw4w9WgXcQ' }],
      },
    ],
  ])('%s', (_, fields, result) => {
    // Sets reactions first, so that the case about whole records has something to replace. The
    // copy under test is merged on top of that.
    const before = reduce(held, actions.updateMessages([{ id: 'a', reactions: { LIKE: 2 } }]));
    const { messages } = reduce(before, actions.updateMessages([{ id: 'a', ...fields }]));
    expect(messages.get('a')).toMatchObject(result);
  });

  // A deleted message stays deleted when a copy merely reports another status, since such a copy
  // may be older. It takes an explicit null in `revokedBy` to restore it, which is why
  // `beginMessageLoad` fills in that null for messages of a page.
  it.each<[string, Partial<ChatMessageWire>, string]>([
    ['the status "seen"', { status: 'seen' }, 'deleted'],
    ['"revokedBy" set to null', { status: 'seen', revokedBy: null }, 'seen'],
  ])('of a deleted message with %s', (_, fields, status) => {
    const deleted = reduce(held, actions.updateMessages([{ id: 'a', status: 'deleted', revokedBy: 'minh' }]));
    expect(reduce(deleted, actions.updateMessages([{ id: 'a', ...fields }])).messages.get('a')!.status).toBe(status);
  });

  it('without changes keeps all objects the same', () => {
    const seenUsers = [{ id: 'lan', ageInMs: 30_000 }];
    const root = message('a', 1, {
      seenUsers,
      attachments: [{ url: 'https://vek.example/a.jpg' }],
      thread: { messages: [message('b', 0, { repliedThreadId: 'a' })], messageCount: 1 },
    });
    const state = reduce(undefined, page(root));
    // the second answer took longer, but the ages in it are the same
    vi.advanceTimersByTime(800);
    // The clone has new objects throughout, so `toBe` holds only if the reducer compares contents
    // and returns the old state. The age of 30 seconds now gives a time 800 ms later than before,
    // and that difference must not count as a change. The last action hands the stored message
    // back as it is.
    expect(reduce(state, page(structuredClone(root)), actions.updateMessages([state.messages.get('a')!]))).toBe(state);
  });

  it('lists who has received and seen the message', () => {
    const times = ({ messages }: MessageState) => {
      const { seenUsers, deliveredUsers } = messages.get('a')!;
      // Turns receipts into offsets from `NOW`: a receipt with an age of 5000 ms becomes -5000.
      const since = (users: typeof seenUsers) => users!.map((receipt) => receipt.createdTimeMs - NOW).toObject();
      return [since(seenUsers), since(deliveredUsers)];
    };
    const seen = reduce(held, actions.updateMessages([{ id: 'a', seenUsers: [{ id: 'lan', ageInMs: 5000 }] }]));
    // Only "lan" was reported, and only as having seen the message. The owner is listed too, with
    // the time of writing, and whoever has seen a message also counts as having received it.
    expect(times(seen)).toEqual([
      { minh: -60_000, lan: -5000 },
      { minh: -60_000, lan: -5000 },
    ]);
    const delivered = reduce(seen, actions.updateMessages([{ id: 'a', deliveredUsers: [{ id: 'lan' }] }]));
    // A receipt without an age gets the current time, here an offset of 0. It replaces the
    // delivery time of "lan" and leaves the seen time alone.
    expect(times(delivered)).toEqual([
      { minh: -60_000, lan: -5000 },
      { minh: -60_000, lan: 0 },
    ]);
  });
});

describe('a thread', () => {
  it('knows its newest message, the first of two with equal times, and the time of the last seen one', () => {
    const state = reduce(
      undefined,
      actions.updateMessages([message('a', 2), message('b', 1), message('d', 1), message('e', 3, { status: 'seen' })]),
      actions.updateMessages([message('f', 9, { topicId: 't', repliedThreadId: 'r' })]),
    );
    // "b" and "d" are both one minute old, and "b" came first. Only "e" was seen, 3 minutes ago,
    // which gives 180,000 ms.
    expect(state.threads.get('c')).toMatchObject({ lastMessageId: 'b', latestSeenMessageTime: NOW - 180_000 });
    // No message in these two was seen. They take the time from "e", which belongs to the same
    // conversation.
    for (const id of ['t', 'r']) {
      expect(state.threads.get(id)).toMatchObject({ lastMessageId: 'f', latestSeenMessageTime: NOW - 180_000 });
    }
    // `updateMessages` stores messages and updates what the thread knows about them, but puts none
    // of these in the list.
    expect(rowsOf(state)).toEqual([]);
  });

  it('uses the service’s number of unseen messages', () => {
    const conversations = [{ id: 'c', unseenCount: 3, lastMessage: message('a', 1) }, { id: 'd' }];
    const state = reduce(undefined, actions.updateConversations(conversations));
    expect(state.threads.get('c')).toMatchObject({ unseenCount: 3, lastMessageId: 'a' });
    expect(rowsOf(state)).toEqual(['a']);
    // A conversation without a count or a last message changes nothing, so the same state comes
    // back.
    expect(reduce(state, actions.updateConversations([{ id: 'c' }]))).toBe(state);
    // Without a number, the count becomes 0.
    const seen = reduce(state, actions.changeUnseenCount({ conversationId: 'c' }));
    expect(seen.threads.get('c')?.unseenCount).toBe(0);
  });
});

describe('a list', () => {
  // The digit in each id is its age in minutes, so "a5" is the oldest loaded row and marks the end
  // of the list.
  const loaded = reduce(undefined, page(message('c3', 3), message('b4', 4), message('a5', 5)));

  it('adds only messages at least as new as the oldest loaded one', () => {
    const state = reduce(
      loaded,
      actions.appendMessage(message('old', 6)),
      actions.appendMessage(message('x', 5)),
      actions.appendMessage(message('new', 0)),
    );
    // "x" is as old as "a5" and is placed after it. "old" is a minute older and gets no row,
    // because messages between it and "a5" might not be loaded yet. It is stored all the same.
    expect(rowsOf(state)).toEqual(['new', 'c3', 'b4', 'a5', 'x']);
    expect(state.messages.has('old')).toBe(true);
    // A page of older messages continues the list, so here the same message does get its row.
    const older = actions.addMessages({ threadId: 'c', messages: [message('old', 6)] });
    expect(rowsOf(reduce(state, older)).at(-1)).toBe('old');
  });

  it('adds every message of a page, also if its last replies were hidden or moved away since', () => {
    const next = actions.addMessages({ threadId: 'c', messages: [message('old', 30), message('e6', 6)], prevToken: 'e6' });
    // The page comes oldest first, but the rows are sorted by time. Both messages get a row,
    // although "old" is much older than the rest.
    expect(rowsOf(reduce(loaded, next))).toEqual(['c3', 'b4', 'a5', 'e6', 'old']);
  });

  it('changes only one row for a new message', () => {
    const { messageIds } = loaded.threads.get('c')!;
    const next = reduce(loaded, actions.appendMessage(message('new', 0))).threads.get('c')!.messageIds;
    // Compares by identity: behind the new row, the row objects must be the very same ones as
    // before.
    expect(next.slice(1).every((row, index) => row === messageIds[index])).toBe(true);
  });

  it('sorts a message with replies by its newest followed reply', () => {
    const reply = (id: string, rootId: string, minutes: number) =>
      actions.appendMessage(message(id, minutes, { repliedThreadId: rootId }));
    const newest = reduce(loaded, reply('r1', 'c3', 2));
    // "c3" was the newest row, so the row with replies takes its place and no plain row remains
    // beside it.
    expect(rowsOf(newest)).toEqual(['thread:c3', 'b4', 'a5']);
    expect(rowsOf(newest, 'c3')).toEqual(['r1']);

    // The follow time equals the time of "r2", so a reply written at that very moment already
    // counts as followed.
    const follow = actions.changeChatThreadFollowing({ threadId: 'a5', startFollowTime: NOW - 60_000 });
    const followed = reduce(newest, follow, reply('r2', 'a5', 1));
    // "a5" moves to the top with its reply, and its plain row stays in the old place, so it is
    // listed twice.
    expect(rowsOf(followed)).toEqual(['thread:a5', 'thread:c3', 'b4', 'a5']);

    const leave = actions.changeChatThreadFollowing({ threadId: 'a5', following: false });
    const left = reduce(followed, leave, actions.appendMessage(message('z', 0)));
    // Leaving the thread doesn't move its row back. Only the new message goes above it.
    expect(rowsOf(left)).toEqual(['z', 'thread:a5', 'thread:c3', 'b4', 'a5']);
  });

  it('shows a message once when a page brings the first reply to the newest message', () => {
    const thread = { messages: [message('r1', 1, { repliedThreadId: 'c3' })], messageCount: 1 };
    // `_sortTimeMs` is the time of the newest reply, as `read` in `paging.ts` sets it for messages
    // of a page.
    const root = message('c3', 3, { thread, _sortTimeMs: NOW - 60_000 });
    // The plain row of "c3" from before must give way to the one with replies instead of staying
    // as a second row.
    expect(rowsOf(reduce(loaded, page(root, message('b4', 4))))).toEqual(['thread:c3', 'b4', 'a5']);
    const newer = reduce(loaded, page(message('new', 0), root, message('b4', 4)));
    expect(rowsOf(newer)).toEqual(['new', 'thread:c3', 'b4', 'a5']);
  });

  it('starts over when there are more unseen messages than a first page contains', () => {
    // An unsent message, which the service can't send again, so it has to survive when the list
    // starts over.
    const failed = message('message-1', 4, { ownerId: 'lan', status: 'fail' });
    const first = actions.addMessages({ threadId: 'c', messages: [message('z', 0)], prevToken: 'z', refresh: true });
    const count = (unseenCount: number) => actions.changeUnseenCount({ conversationId: 'c', unseenCount });
    const open = (unseen: number) => reduce(loaded, actions.appendMessage(failed), count(unseen), first);
    // Ten unseen messages fit on a first page, so the old rows may stay. With 11 there could be a
    // gap between "z" and "c3", so all rows from the service are dropped except those on the page.
    expect(rowsOf(open(10))).toEqual(['z', 'c3', 'b4', 'message-1', 'a5']);
    expect(rowsOf(open(11))).toEqual(['z', 'message-1']);
    expect(open(11).threads.get('c')).toMatchObject({ prevToken: 'z', lastMessageId: 'z' });
  });
});

describe('replies', () => {
  const reply = message('r', 0, { repliedThreadId: 'a' });
  const countsOf = ({ threads }: MessageState) => {
    const { visibleCount, messageCount } = threads.get('a')!;
    return [visibleCount, messageCount];
  };

  it('are counted once, and more of them become visible', () => {
    const state = reduce(undefined, page(message('a', 1)), actions.appendMessage(reply));
    // The thread counts the one reply, while the number to show is already 5 and so leaves room
    // for more.
    expect(countsOf(state)).toEqual([5, 1]);
    // The same reply a second time must not raise the count, and the state stays the same object.
    expect(reduce(state, actions.appendMessage(reply))).toBe(state);
    const showAll = actions.changeRepliesVisibleCount({ threadId: 'a' });
    // Once all replies are shown, the value stays -1 when another one arrives. Only the message
    // count goes up, from 1 to 2.
    expect(countsOf(reduce(state, showAll, actions.appendMessage({ ...reply, id: 's' })))).toEqual([-1, 2]);
  });

  // A reply of one minute ago makes 4 visible, one of 6 minutes ago only 2. With 7 unseen replies
  // all 7 are visible, whatever their age.
  it.each([
    { minutes: 1, thread: {}, visible: 4 },
    { minutes: 6, thread: {}, visible: 2 },
    { minutes: 6, thread: { unseenCount: 7 }, visible: 7 },
  ])('show depending on their age and the number of unseen ones: $visible', ({ minutes, thread, visible }) => {
    const messages = [{ ...reply, createdTimeMs: NOW - minutes * 60_000 }];
    const root = message('a', 9, { thread: { messages, messageCount: 8, prevToken: 'p', ...thread } });
    const state = reduce(undefined, page(root));
    // The page brings a single reply, but the count of 8 comes from the service. The token stays
    // with the thread, so the others can be loaded.
    expect(state.threads.get('a')).toMatchObject({ visibleCount: visible, messageCount: 8, prevToken: 'p' });
    expect(rowsOf(state)).toEqual(['thread:a']);
  });
});

it('a message that was moved elsewhere leaves its old place when a page brings it', () => {
  // The same message "r" each time, filed under a different root.
  const moved = (rootId: string) => message('r', 1, { repliedThreadId: rootId });
  const thread = (id: string, minutes: number) =>
    message(id, minutes, { thread: { messages: [moved(id)], messageCount: 1 }, _sortTimeMs: NOW - 60_000 });
  const listed = reduce(undefined, page(message('r', 1), message('a', 2), message('b', 3)));
  const below = reduce(listed, page(thread('a', 2), message('b', 3)));
  // "r" was a row of its own and is now a reply to "a". It must leave the conversation's list, or
  // it would be shown in both places.
  expect([rowsOf(below), rowsOf(below, 'a')]).toEqual([['thread:a', 'b'], ['r']]);
  // an outdated page doesn't bring it back
  expect(rowsOf(reduce(below, page(message('r', 1))))).toEqual(['thread:a', 'b']);
  const other = reduce(below, page(thread('b', 3), message('a', 2)));
  // Now "r" belongs to "b". The list of "a" is empty, so "a" turns back into a plain row.
  expect([rowsOf(other), rowsOf(other, 'a'), rowsOf(other, 'b')]).toEqual([['thread:b', 'a', 'b'], [], ['r']]);
});

describe('a message sent from here', () => {
  const local = message('message-1', 0, { cid: 'message-1', ownerId: 'lan', status: 'sending' });
  const reply = message('message-2', 0, { ownerId: 'lan', status: 'sending', repliedThreadId: 'message-1' });
  // The reply was written before its root had an id from the service, so it refers to the local id
  // "message-1".
  const sent = reduce(undefined, page(message('a', 5)), actions.appendMessage(local), actions.appendMessage(reply));
  // Takes off both ids, so that each case below can add the new id and decide whether the copy
  // carries the client id.
  const { id: _, cid, ...fields } = local;

  // The answer names the client id in the action, while the push and the page carry it as a field.
  // The push brings little more than ids and a status, so the other fields have to come from the
  // local message.
  it.each<[string, ConversationAction]>([
    ['answer', actions.replaceMessage(cid!, { ...fields, id: 's', status: 'sent' })],
    ['push', actions.updateMessages([{ id: 's', cid, status: 'seen' }])],
    ['page', page({ ...fields, id: 's', cid, status: 'delivered' })],
  ])('is replaced by the copy from the %s, which takes over its place and its replies', (_name, action) => {
    const state = reduce(sent, action);
    expect(rowsOf(state)[0]).toBe('thread:s');
    expect(rowsOf(state).at(-1)).toBe('a');
    expect(rowsOf(state, 's')).toEqual(['message-2']);
    // The reply must follow to the new id. Otherwise it would point to a message that no longer
    // exists.
    expect(state.messages.get('message-2')?.repliedThreadId).toBe('s');
    expect(state.messages.has('message-1')).toBe(false);
    expect(state.threads.get('c')?.lastMessageId).toBe('message-2');
  });

  it('keeps replies by others that arrived before the new id was known', () => {
    const early = actions.appendMessage(message('early', 1, { repliedThreadId: 's' }));
    const state = reduce(sent, early, actions.replaceMessage(cid!, { ...fields, id: 's', status: 'sent' }));
    // Two lists have to be joined here: the one under the local id with "message-2", and the one
    // that "early" opened under "s". The result is sorted newest first.
    expect(rowsOf(state, 's')).toEqual(['message-2', 'early']);
    // The root must not get a plain row next to the one with its replies.
    expect(rowsOf(state).filter((key) => key.endsWith('s'))).toEqual(['thread:s']);
  });

  it('is not replaced by another member’s message with the same client id', () => {
    const forged = message('x', 0, { cid, ownerId: 'minh' });
    // A client id is chosen by the sender, so it identifies a message only together with its
    // owner. The local message keeps its row.
    expect(rowsOf(reduce(sent, actions.appendMessage(forged)))).toContain('thread:message-1');
  });

  it('becomes a normal message when the message it replies to is deleted', () => {
    const answer = actions.appendMessage({ ...local, repliedThreadId: 'a', targetMessageId: 'a' });
    const deletion = actions.updateMessages([{ id: 'a', status: 'deleted' }]);
    const state = reduce(undefined, page(message('a', 5)), answer, deletion);
    // The answer leaves the thread and gets its own row in the conversation. The deleted message
    // keeps its row, now with an empty list of replies.
    expect([rowsOf(state), rowsOf(state, 'a')]).toEqual([['message-1', 'thread:a'], []]);
    expect(state.messages.get('message-1')!.targetMessageId).toBeUndefined();
  });

  it('moves along when the message it replies to becomes a reply itself', () => {
    const answer = actions.appendMessage({ ...local, status: 'fail', repliedThreadId: 'b', targetMessageId: 'b' });
    const move = actions.updateMessages([{ id: 'b', repliedThreadId: 'a' }]);
    const state = reduce(undefined, page(message('b', 4), message('a', 5)), answer, move);
    // "b" loses its row in the conversation because it is now a reply. The unsent answer to it
    // goes to the same thread, since a reply has no thread of its own.
    expect([rowsOf(state), rowsOf(state, 'a')]).toEqual([['thread:a'], ['message-1']]);
    // Only the thread changes. The message still answers "b".
    expect(state.messages.get('message-1')).toMatchObject({ repliedThreadId: 'a', targetMessageId: 'b' });
  });

  it('moves out of the history when it turns out to be a reply', () => {
    const uploaded = actions.appendMessage({ ...local, repliedThreadId: 'a' });
    // The same id is appended twice, first as a plain message and then as a reply, so the first
    // row has to go.
    const state = reduce(undefined, page(message('a', 5)), actions.appendMessage(local), uploaded);
    expect(rowsOf(state)).toEqual(['thread:a']);
  });
});

describe('removing', () => {
  // "e" is listed both in the conversation and in topic "t", "r" is the newest message of all, and
  // "message-1" was never sent. The tests below remove rows and check which messages are still
  // needed by another list.
  const filed = reduce(
    undefined,
    page(message('d', 1), message('e', 2, { topicId: 't' }), message('f', 3), message('g', 4)),
    actions.appendMessage(message('r', 0, { repliedThreadId: 'g' })),
    actions.appendMessage(message('message-1', 5, { status: 'fail' })),
  );

  it('a message removes its rows and makes the previous message the last one', () => {
    // An unknown id is ignored. Without "r", the newest message of the conversation is "d", one
    // minute old.
    const state = reduce(filed, actions.deleteMessages(['r', 'e', 'unknown']));
    // "g" had only the reply "r"
    expect(rowsOf(state)).toEqual(['d', 'f', 'g', 'message-1']);
    expect(rowsOf(state, 't')).toEqual([]);
    expect(state.threads.get('c')?.lastMessageId).toBe('d');
    // "e" was the only message of the topic, so nothing is left to name as its last one.
    expect(state.threads.get('t')?.lastMessageId).toBeUndefined();
    expect(state.threads.get('g')?.messageCount).toBe(0);
  });

  it('the only reply puts the message back in its old place', () => {
    const answer = actions.appendMessage(message('r', 0, { repliedThreadId: 'd' }));
    const state = reduce(undefined, page(message('d', 1), message('e', 2)), answer, actions.deleteMessages(['r']));
    // With the reply gone, "thread:d" becomes "d" again, and no second row is left over.
    expect(rowsOf(state)).toEqual(['d', 'e']);
    expect(state.threads.get('c')?.lastMessageId).toBe('d');
  });

  it('old rows keeps unsent messages and those needed elsewhere', () => {
    const state = reduce(filed, actions.trimMessages({ threadId: 'c', count: 1 }));
    // The row of "g" stands behind "d" although its reply is newer, so a count of 1 keeps "d". The
    // unsent message stays beyond the count, because it can't be loaded again.
    expect(rowsOf(state)).toEqual(['d', 'message-1']);
    // "e" is listed in its topic, and "r" is the last message of the conversation
    expect([...state.messages.keys()].sort()).toEqual(['d', 'e', 'message-1', 'r']);
    // No list shows "g" any more, so its thread goes with it, even though its reply "r" is still
    // stored.
    expect(state.threads.has('g')).toBe(false);
    expect(state.threads.get('c')).toMatchObject({ prevToken: undefined, lastMessageId: 'r' });
    // Two rows are left, so a count of 2 removes nothing and returns the same state.
    expect(reduce(state, actions.trimMessages({ threadId: 'c', count: 2 }))).toBe(state);
  });

  it('old rows keeps a mention and its newest reply, which the list of mentions shows', () => {
    // The conversation has the id of the message "g", which makes that thread a mention.
    const mention = actions.updateConversations([{ id: 'g', roomType: 'mentionroom', unseenCount: 1 }]);
    const state = reduce(filed, mention, actions.trimMessages({ threadId: 'c', count: 0 }));
    expect(state.threads.get('g')).toMatchObject({ unseenCount: 1, lastMessageId: 'r' });
    // With a count of 0 the conversation no longer lists "g", yet the mention still needs the
    // message and its newest reply.
    expect([rowsOf(state, 'g'), state.messages.has('g'), state.messages.has('r')]).toEqual([['r'], true, true]);
  });

  it('a list keeps the replies to a message while another list shows them', () => {
    const answered = reduce(filed, actions.appendMessage(message('s', 0, { topicId: 't', repliedThreadId: 'e' })));
    // "e" has lost its row in the topic but is still listed in the conversation, so its reply must
    // stay.
    const withoutTopic = reduce(answered, actions.trimMessages({ threadId: 't', count: 0 }));
    expect(rowsOf(withoutTopic, 'e')).toEqual(['s']);
    expect(withoutTopic.messages.has('s')).toBe(true);
    const state = reduce(withoutTopic, actions.trimMessages({ threadId: 'c', count: 0 }));
    // The last list that showed "e" is now empty, so its thread is removed.
    expect(state.threads.has('e')).toBe(false);
  });
});
