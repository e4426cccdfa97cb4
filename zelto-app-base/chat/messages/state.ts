import { Map } from 'immutable';
import * as actions from 'zelto-app-base/chat/model/actionTypes';
import type { ChatMessage, ConversationWire, MessageThread } from 'zelto-app-base/model/records';
import type { StoreAction } from 'zelto-app-base/store/types';
import { addMessages, appendMessage, mergeMessages, replaceMessage } from './model/adding';
import { activityOf, timeOf } from './model/merging';
import { deleteMessage, trimThread } from './model/removing';
import { changeThread, Draft, getThread, getTime, settleRows } from './model/threads';

export interface MessageState {
  /** Every message that the device knows. */
  messages: Map<string, ChatMessage>;
  /** By the id of a conversation, a topic, or the message that opened a reply thread. */
  threads: Map<string, MessageThread>;
}

const initialState: MessageState = { messages: Map(), threads: Map() };

/** With so many unseen messages a list begins anew: most of what lies between is not on the first page. */
const TOO_MANY_UNSEEN = 10;

/** Leaves what came while the page was on its way. */
function beginAnew(draft: Draft, { id, messageIds }: MessageThread, messages: actions.MessagePage['messages']): void {
  const newest = messages?.[0];
  const count = newest ? messageIds.findIndex(({ time }) => time <= activityOf(newest)) : 0;
  const isTrimmed = trimThread(draft, id, count < 0 ? messageIds.length : count);
  if (isTrimmed && !count) changeThread(draft, id, { lastMessageId: undefined });
}

function movePaging(draft: Draft, threadId: string, { messages, prevToken, refresh }: actions.MessagePage): void {
  const held = draft.threads.get(threadId);
  if (refresh && held && held.unseenCount > TOO_MANY_UNSEEN) beginAnew(draft, held, messages);
  const thread = getThread(draft, threadId);
  const oldest = messages?.at(-1);
  // a newest page that reaches the one before leaves the way to older messages where it is
  const isReached = refresh && thread.prevToken !== undefined && oldest && activityOf(oldest) <= thread._refreshedTime;
  if (prevToken !== undefined && !isReached) changeThread(draft, threadId, { prevToken });
  if (refresh) changeThread(draft, threadId, { _refreshedTime: Math.max(0, ...(messages ?? []).map(activityOf)) });
  const time = timeOf(oldest);
  if (time) changeThread(draft, threadId, { _upperTime: Math.min(thread._upperTime || time, time) });
}

function updateConversations(draft: Draft, conversations: ConversationWire[]): void {
  for (const { id, unseenCount } of conversations) {
    if (unseenCount !== undefined) changeThread(draft, id, { unseenCount: unseenCount || 0 });
  }
  addMessages(draft, conversations.map(({ lastMessage }) => lastMessage));
}

function follow(draft: Draft, id: string, following: boolean, startFollowTime?: number): void {
  const thread = getThread(draft, id);
  const lastTime = getTime(draft, thread.lastMessageId);
  const begins = following && !thread.following;
  const ends = !following && thread.following;
  changeThread(draft, id, {
    following,
    _startFollowTime: startFollowTime || (begins ? Date.now() : thread._startFollowTime),
    // its place stays that of the last reply that was followed
    _sortTimeMs: ends && lastTime && lastTime >= thread._startFollowTime ? lastTime : thread._sortTimeMs,
  });
}

/** Lets an action change copies of both maps, which stay what they were when nothing changes. */
function update(state: MessageState, change: (draft: Draft) => void): MessageState {
  let { threads } = state;
  const messages = state.messages.withMutations((newMessages) => {
    threads = threads.withMutations((newThreads) => {
      const draft = new Draft(newMessages, newThreads);
      change(draft);
      settleRows(draft);
    });
  });
  return messages === state.messages && threads === state.threads ? state : { ...state, messages, threads };
}

export function messageStateReducer(state = initialState, action: StoreAction): MessageState {
  return update(state, (draft) => {
    switch (action.type) {
      case actions.UPDATE_MESSAGES:
        mergeMessages(draft, action.messages);
        break;
      case actions.ADD_MESSAGES:
        if (action.threadId) movePaging(draft, action.threadId, action);
        addMessages(draft, action.messages);
        break;
      case actions.APPEND_MESSAGE:
        if (action.message?.id) appendMessage(draft, action.message);
        break;
      case actions.REPLACE_MESSAGE:
        if (action.id && action.message?.id) replaceMessage(draft, action.id, action.message);
        break;
      case actions.DELETE_MESSAGES:
        action.messageIds?.forEach((id) => deleteMessage(draft, id));
        break;
      case actions.TRIM_MESSAGES:
        if (action.threadId) trimThread(draft, action.threadId, action.count ?? 0);
        break;
      case actions.UPDATE_CONVERSATIONS:
        updateConversations(draft, action.conversations ?? []);
        break;
      case actions.CHANGE_UNSEEN_COUNT:
        if (action.conversationId) changeThread(draft, action.conversationId, { unseenCount: action.unseenCount ?? 0 });
        break;
      case actions.CHANGE_REPLIES_VISIBLE_COUNT:
        if (action.threadId) changeThread(draft, action.threadId, { visibleCount: action.count });
        break;
      case actions.CHANGE_CHAT_THREAD_FOLLOWING:
        if (action.threadId) follow(draft, action.threadId, action.following, action.startFollowTime);
        break;
    }
  });
}
