import { beforeEach, expect, it, vi } from 'vitest';
import * as actions from 'zelto-app-base/chat/actions';
import type { ConversationAction } from 'zelto-app-base/chat/model/actionTypes';
import type { ChatMessageWire } from 'zelto-app-base/model/records';
import { type MessageState, messageStateReducer } from './state';

const START = 1_700_000_000_000;
const PAGE = 4;

/** Random numbers that are the same for the same seed. */
function createDice(seed: number) {
  let value = seed;
  return (sides: number) => {
    value = (value * 48_271) % 2_147_483_647;
    return value % sides;
  };
}

/**
 * Simulates Lan's phone, whose clock may be wrong, and the service's copy of her chat with Minh, which includes
 * replies. Network events such as lost answers, pushes and loads happen at random.
 */
class Chat {
  private state: MessageState | undefined;
  /** All messages that the service has, newest first. */
  private readonly history: ChatMessageWire[] = [];
  /** The messages that Lan has sent, and those of them that the service hasn't answered yet. */
  private readonly sent: ChatMessageWire[] = [];
  private readonly waiting: ChatMessageWire[] = [];
  private written = 0;
  private readonly clockError: number;

  constructor(private readonly roll: (sides: number) => number) {
    this.clockError = (roll(3) - 1) * 3_600_000;
  }

  private dispatch(...list: ConversationAction[]) {
    for (const action of list) this.state = messageStateReducer(this.state, action);
  }

  private rowsOf = (id: string) => this.state?.threads.get(id)?.messageIds ?? [];
  private tokenOf = (id: string) => this.state?.threads.get(id)?.prevToken;

  /**
   * What the service returns for a thread: the replies to a message, or the messages of the conversation, sorted by
   * latest reply.
   */
  private list(id: string): ChatMessageWire[] {
    if (id !== 'c') return this.history.filter(({ repliedThreadId }) => repliedThreadId === id);
    const rootIds = new Set(this.history.map((message) => message.repliedThreadId ?? message.id));
    return [...rootIds].map((rootId) => this.history.find((message) => message.id === rootId)!);
  }

  /** Half of the messages reply to one of the latest. */
  private pickRoot(): string | undefined {
    const roots = this.list('c');
    return this.roll(2) ? roots[this.roll(Math.min(6, roots.length || 1))]?.id : undefined;
  }

  private store(fields: Partial<ChatMessageWire>): ChatMessageWire {
    this.written += 1;
    const createdTime = new Date(Date.now()).toISOString();
    const id = `s${this.written}`;
    const message = { id, conversationId: 'c', status: 'delivered', createdTime, ...fields } as const;
    this.history.unshift(message);
    return message;
  }

  private getPage(id: string, size: number, token?: string | null) {
    const list = this.list(id);
    const start = token ? list.findIndex((message) => message.id === token) + 1 : 0;
    const messages = list.slice(start, start + size);
    return { messages, prevToken: start + size < list.length ? messages.at(-1)!.id : null };
  }

  private load(id = 'c', token?: string | null) {
    const { messages, prevToken } = this.getPage(id, PAGE, token);
    const withReplies = messages.map((message) => {
      const thread = this.getPage(message.id, 2);
      const newest = thread.messages[0]?.createdTime;
      return { ...message, thread, ...(newest && { _sortTimeMs: Date.parse(newest) }) };
    });
    const page = { threadId: id, messages: id === 'c' ? withReplies : messages, prevToken, refresh: !token };
    this.dispatch(actions.addMessages(page));
  }

  private loadAll(id: string) {
    this.load(id);
    while (this.tokenOf(id)) this.load(id, this.tokenOf(id));
  }

  private send() {
    this.written += 1;
    const id = `message-${this.written}`;
    const repliedThreadId = this.pickRoot();
    const time = Date.now() + this.clockError;
    const message = { id, cid: id, conversationId: 'c', repliedThreadId, ownerId: 'lan', createdTimeMs: time } as const;
    if (repliedThreadId) {
      this.dispatch(actions.changeChatThreadFollowing({ threadId: repliedThreadId, startFollowTime: time }));
    }
    this.dispatch(actions.appendMessage({ ...message, status: 'sending' }));
    expect(this.rowsOf('c')[0]?.id).toBe(repliedThreadId ?? id);
    expect(this.rowsOf(repliedThreadId ?? 'c')[0]?.id).toBe(id);
    this.sent.push(message);
    this.waiting.push(message);
  }

  /** The message may or may not reach the service, and the phone may or may not get the answer. */
  private settle() {
    const [message] = this.waiting.splice(this.roll(this.waiting.length || 1), 1);
    if (!message) return;
    const { cid, ownerId, repliedThreadId } = message;
    const arrived = this.roll(4) > 0 && this.store({ cid, ownerId, repliedThreadId });
    const isAnswered = arrived && this.roll(3) > 0;
    if (!isAnswered || this.roll(3) === 0) this.dispatch(actions.updateMessages([{ id: message.id, status: 'fail' }]));
    if (isAnswered) {
      const copy = { ...message, id: arrived.id, cid: undefined, status: 'sent' } as const;
      this.dispatch(actions.replaceMessage(message.id, copy));
    }
  }

  private receive() {
    const message = this.store({ ownerId: 'minh', repliedThreadId: this.pickRoot() });
    const unseen = actions.changeUnseenCount({ conversationId: 'c', unseenCount: this.roll(14) });
    const pushes = [[actions.appendMessage(message), unseen], [actions.updateMessages([message]), unseen], []];
    this.dispatch(...pushes[this.roll(3)]!);
  }

  private loadMore() {
    if (this.tokenOf('c')) this.load('c', this.tokenOf('c'));
  }

  private loadReplies() {
    const { id } = this.list('c')[this.roll(4)] ?? {};
    if (id && this.tokenOf(id) !== null) this.load(id, this.tokenOf(id));
  }

  private trim() {
    this.dispatch(actions.trimMessages({ threadId: 'c', count: 3 }));
  }

  step() {
    vi.advanceTimersByTime(1000 + this.roll(60_000));
    const { receive, send, settle, load, loadMore, loadReplies, trim } = this;
    const steps = [receive, receive, receive, send, settle, settle, load, loadMore, loadReplies, trim];
    steps[this.roll(steps.length)]!.call(this);
  }

  /** Loads everything. Yields for each list what it shows and what it should show. */
  *readAll() {
    this.loadAll('c');
    const roots = this.list('c').map(({ id }) => id);
    for (const id of roots) this.loadAll(id);
    const arrived = new Set(this.history.map(({ cid }) => cid));
    const unsent = this.sent.filter(({ id }) => !arrived.has(id));
    for (const listId of ['c', ...roots]) {
      const rows = this.rowsOf(listId).map(({ id }) => id);
      const isSent = (id: string) => !id.startsWith('message-');
      // a message with replies may have a second row in the history
      const shown = listId === 'c' ? [...new Set(rows)].sort() : rows;
      const stored = this.list(listId).map(({ id }) => id);
      const waiting = unsent.filter(({ repliedThreadId }) => (repliedThreadId ?? 'c') === listId).map(({ id }) => id);
      yield [
        [shown.filter(isSent), shown.filter((id) => !isSent(id)).sort()],
        [listId === 'c' ? stored.sort() : stored, waiting.sort()],
      ];
    }
  }
}

beforeEach(() => {
  vi.useFakeTimers({ now: START });
  return () => vi.useRealTimers();
});

it('shows every message once and in order, whatever happens on the network', () => {
  for (let seed = 1; seed <= 200; seed += 1) {
    const chat = new Chat(createDice(seed * 7919));
    for (let step = 0; step < 60; step += 1) chat.step();
    for (const [shown, written] of chat.readAll()) expect(shown, `seed ${seed}`).toEqual(written);
  }
});
