import { beforeEach, describe, expect, it, vi } from 'vitest';
import * as actions from 'zelto-app-base/chat/actions';
import type { ConversationAction } from 'zelto-app-base/chat/model/actionTypes';
import type { ChatMessageWire } from 'zelto-app-base/model/records';
import { getEntryKey } from './model/threads';
import { type MessageState, messageStateReducer } from './state';

const NOW = 1_700_000_000_000;

const reduce = (state: MessageState | undefined, ...list: ConversationAction[]): MessageState =>
  list.reduce<MessageState | undefined>(messageStateReducer, state) as MessageState;

/** The rows of a list, newest first. */
const rowsOf = ({ threads }: MessageState, id = 'c') => threads.get(id)?.messageIds.map(getEntryKey) ?? [];

/** Written so many minutes before now. */
const message = (id: string, minutes: number, fields?: Partial<ChatMessageWire>): ChatMessageWire => ({
  id,
  conversationId: 'c',
  ownerId: 'minh',
  createdTimeMs: NOW - minutes * 60_000,
  ...fields,
});

const page = (...messages: ChatMessageWire[]) => actions.addMessages({ threadId: 'c', messages, refresh: true });

beforeEach(() => {
  vi.useFakeTimers({ now: NOW });
  return () => vi.useRealTimers();
});

describe('a copy of a message', () => {
  const held = reduce(undefined, actions.updateMessages([message('a', 1, { text: 'Chào', uploadProgress: 40 })]));

  it.each<[string, Partial<ChatMessageWire>, object]>([
    ['keeps what it lacks', { status: 'fail', text: undefined }, { status: 'fail', text: 'Chào', uploadProgress: 40 }],
    ['clears what it has as null', { uploadProgress: null }, { text: 'Chào', uploadProgress: undefined }],
    ['replaces records whole', { reactions: { LOVE: 1 } }, { reactions: { LOVE: 1 } }],
    ['ignores a time that is none', { createdTime: 'gestern' }, { createdTimeMs: NOW - 60_000 }],
    ['brings a link along as an attachment', { text: 'Xem https://vek.example/a đi' }, {
      text: 'Xem  đi',
      attachments: [{ type: 'web', url: 'https://vek.example/a' }],
    }],
    ['prefers a video to other links', { text: 'https://vek.example/a https://www.youtube.com/watch?v=dQw4w9WgXcQ' }, {
      text: undefined,
      attachments: [{ type: 'video', provider: 'youtube', url: 'https://www.youtube.com/watch?v=dQw4w9WgXcQ' }],
    }],
  ])('%s', (_, fields, result) => {
    const before = reduce(held, actions.updateMessages([{ id: 'a', reactions: { LIKE: 2 } }]));
    const { messages } = reduce(before, actions.updateMessages([{ id: 'a', ...fields }]));
    expect(messages.get('a')).toMatchObject(result);
  });

  it('leaves everything the same object when it says nothing new', () => {
    const seenUsers = [{ id: 'lan', ageInMs: 30_000 }];
    const root = message('a', 1, {
      seenUsers,
      attachments: [{ url: 'https://vek.example/a.jpg' }],
      thread: { messages: [message('b', 0, { repliedThreadId: 'a' })], messageCount: 1 },
    });
    const state = reduce(undefined, page(root));
    // its answer took a little longer, which its ages don't tell
    vi.advanceTimersByTime(800);
    expect(reduce(state, page(structuredClone(root)), actions.updateMessages([state.messages.get('a')!]))).toBe(state);
  });

  it('tells who has received and seen it', () => {
    const times = (state: MessageState) => {
      const { seenUsers, deliveredUsers } = state.messages.get('a')!;
      return [seenUsers, deliveredUsers].map((users) => users?.map(({ createdTimeMs }) => createdTimeMs - NOW).toObject());
    };
    const seen = reduce(held, actions.updateMessages([{ id: 'a', seenUsers: [{ id: 'lan', ageInMs: 5000 }] }]));
    expect(times(seen)).toEqual([{ minh: -60_000, lan: -5000 }, { minh: -60_000, lan: -5000 }]);
    const delivered = reduce(seen, actions.updateMessages([{ id: 'a', deliveredUsers: [{ id: 'lan' }] }]));
    expect(times(delivered)).toEqual([{ minh: -60_000, lan: -5000 }, { minh: -60_000, lan: 0 }]);
  });
});

describe('what a thread knows', () => {
  it('is its newest message, the first of two that are as new, and how far it was seen', () => {
    const state = reduce(
      undefined,
      actions.updateMessages([message('a', 2), message('b', 1), message('d', 1), message('e', 3, { status: 'seen' })]),
      actions.updateMessages([message('f', 9, { topicId: 't', repliedThreadId: 'r' })]),
    );
    expect(state.threads.get('c')).toMatchObject({ lastMessageId: 'b', latestSeenMessageTime: NOW - 180_000 });
    for (const id of ['t', 'r']) {
      expect(state.threads.get(id)).toMatchObject({ lastMessageId: 'f', latestSeenMessageTime: NOW - 180_000 });
    }
    expect(rowsOf(state)).toEqual([]);
  });

  it("takes the service's number of unseen messages", () => {
    const conversations = [{ id: 'c', unseenCount: 3, lastMessage: message('a', 1) }, { id: 'd' }];
    const state = reduce(undefined, actions.updateConversations(conversations));
    expect(state.threads.get('c')).toMatchObject({ unseenCount: 3, lastMessageId: 'a' });
    expect(rowsOf(state)).toEqual(['a']);
    expect(reduce(state, actions.updateConversations([{ id: 'c' }]))).toBe(state);
    const seen = reduce(state, actions.changeUnseenCount({ conversationId: 'c' }));
    expect(seen.threads.get('c')?.unseenCount).toBe(0);
  });
});

describe('a list', () => {
  const loaded = reduce(undefined, page(message('c3', 3), message('b4', 4), message('a5', 5)));

  it('takes what is as new as the oldest message that paging has loaded', () => {
    const state = reduce(
      loaded,
      actions.appendMessage(message('old', 6)),
      actions.appendMessage(message('x', 5)),
      actions.appendMessage(message('new', 0)),
    );
    expect(rowsOf(state)).toEqual(['new', 'c3', 'b4', 'a5', 'x']);
    expect(state.messages.has('old')).toBe(true);
    expect(rowsOf(reduce(state, actions.addMessages({ threadId: 'c', messages: [message('old', 6)] }))).at(-1)).toBe('old');
  });

  it('changes one row for one new message', () => {
    const { messageIds } = loaded.threads.get('c')!;
    const next = reduce(loaded, actions.appendMessage(message('new', 0))).threads.get('c')!.messageIds;
    expect(next.slice(1).every((row, index) => row === messageIds[index])).toBe(true);
  });

  it('shows a message with its replies where the newest of them stands that is followed', () => {
    const reply = (id: string, rootId: string, minutes: number) =>
      actions.appendMessage(message(id, minutes, { repliedThreadId: rootId }));
    const newest = reduce(loaded, reply('r1', 'c3', 2));
    expect(rowsOf(newest)).toEqual(['thread:c3', 'b4', 'a5']);
    expect(rowsOf(newest, 'c3')).toEqual(['r1']);

    const follow = actions.changeChatThreadFollowing({ threadId: 'a5', startFollowTime: NOW - 60_000 });
    const followed = reduce(newest, follow, reply('r2', 'a5', 1));
    expect(rowsOf(followed)).toEqual(['thread:a5', 'thread:c3', 'b4', 'a5']);

    const left = reduce(followed, actions.changeChatThreadFollowing({ threadId: 'a5', following: false }));
    expect(rowsOf(reduce(left, actions.appendMessage(message('z', 0))))).toEqual(['z', 'thread:a5', 'thread:c3', 'b4', 'a5']);
  });

  it('begins anew when a first page can not reach what it holds', () => {
    const failed = message('message-1', 4, { ownerId: 'lan', status: 'fail' });
    const first = actions.addMessages({ threadId: 'c', messages: [message('z', 0)], prevToken: 'z', refresh: true });
    const open = (unseenCount: number) =>
      reduce(loaded, actions.appendMessage(failed), actions.changeUnseenCount({ conversationId: 'c', unseenCount }), first);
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

  it('are counted once, and more of them show', () => {
    const state = reduce(undefined, page(message('a', 1)), actions.appendMessage(reply));
    expect(countsOf(state)).toEqual([5, 1]);
    expect(reduce(state, actions.appendMessage(reply))).toBe(state);
    const all = reduce(state, actions.changeRepliesVisibleCount({ threadId: 'a' }), actions.appendMessage({ ...reply, id: 's' }));
    expect(countsOf(all)).toEqual([-1, 2]);
  });

  it.each([
    { minutes: 1, thread: {}, visible: 4 },
    { minutes: 6, thread: {}, visible: 2 },
    { minutes: 6, thread: { unseenCount: 7 }, visible: 7 },
  ])('show according to their age and to how many are unseen: $visible', ({ minutes, thread, visible }) => {
    const messages = [{ ...reply, createdTimeMs: NOW - minutes * 60_000 }];
    const root = message('a', 9, { thread: { messages, messageCount: 8, prevToken: 'p', ...thread } });
    const state = reduce(undefined, page(root));
    expect(state.threads.get('a')).toMatchObject({ visibleCount: visible, messageCount: 8, prevToken: 'p' });
    expect(rowsOf(state)).toEqual(['thread:a']);
  });
});
