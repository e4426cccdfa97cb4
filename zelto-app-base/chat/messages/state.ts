/*
 * Turns chat actions into a new state of two maps: messages, and threads with their rows, paging
 * position, unseen count and follow state. Each action passes through one update, which gives the
 * matching case a Draft over mutable copies of both maps and settles the rows once at the end. The
 * helpers here work out paging, conversation counts and following, while the imported model
 * functions add, replace and remove messages.
 */
import { Map } from 'immutable';
import { currentTime } from 'platform/clock';
import * as actions from 'zelto-app-base/chat/model/actionTypes';
import { CONVERSATION_TYPE_MENTION } from 'zelto-app-base/model/domain';
import type { ChatMessage, ConversationWire, MessageThread } from 'zelto-app-base/model/records';
import type { StoreAction } from 'zelto-app-base/store/types';
import { addMessages, appendMessage, mergeMessages, replaceMessage } from './model/adding';
import { activityOf } from './model/merging';
import { deleteMessage, trimThread } from './model/removing';
import { changeThread, Draft, getThread, getTime, settleRows } from './model/threads';

export interface MessageState {
  /** All messages known to this device. */
  messages: Map<string, ChatMessage>;
  /** Keyed by the id of a conversation, a topic, or the message that started a reply thread. */
  threads: Map<string, MessageThread>;
}

const initialState: MessageState = { messages: Map(), threads: Map() };

/** With more unseen messages than this a list starts over, because most of them are not on the first page. */
const TOO_MANY_UNSEEN = 10;

/** Removes the old rows but keeps messages received while the page was loading. */
function dropOldRows(draft: Draft, { id, messageIds }: MessageThread, messages: actions.MessagePage['messages']): void {
  // Page and rows both run from newest to oldest, so the index found is the number of rows newer
  // than the page. With rows at 90, 80 and 50 and a page starting at 70, it is 2 and those two
  // stay. An empty page gives 0, so no row stays; -1 means that no row is old enough to go.
  const newest = messages?.[0];
  const count = newest ? messageIds.findIndex(({ time }) => time <= activityOf(newest)) : 0;
  const isTrimmed = trimThread(draft, id, count < 0 ? messageIds.length : count);
  if (isTrimmed && !count) changeThread(draft, id, { lastMessageId: undefined });
}

function movePaging(draft: Draft, threadId: string, { messages, prevToken, refresh }: actions.MessagePage): void {
  const held = draft.threads.get(threadId);
  if (refresh && held && held.unseenCount > TOO_MANY_UNSEEN) dropOldRows(draft, held, messages);
  // Read after the trim, so that the tests below see the trimmed thread.
  const thread = getThread(draft, threadId);
  const oldest = messages?.at(-1);
  // if the new first page overlaps the previous one, keep the token for older messages
  const isReached = refresh && thread.prevToken !== undefined && oldest && activityOf(oldest) <= thread._refreshedTime;
  // With _refreshedTime 100, a refresh reaching back to 90 overlaps and the stored token stays.
  // One that ends at 120 leaves a gap, so its own token is taken.
  if (prevToken !== undefined && !isReached) changeThread(draft, threadId, { prevToken });
  // Written after the overlap test, which needs the previous value. The 0 keeps an empty page from
  // giving -Infinity.
  if (refresh) changeThread(draft, threadId, { _refreshedTime: Math.max(0, ...(messages ?? []).map(activityOf)) });
  const time = oldest ? activityOf(oldest) : 0;
  // after trimming, paging begins anew
  const isContinued = thread.prevToken !== undefined && thread._upperTime;
  // Older pages lower this time, say from 90 to 60, while a refresh ending at 120 leaves it at 90.
  if (time) changeThread(draft, threadId, { _upperTime: isContinued ? Math.min(thread._upperTime, time) : time });
}

function updateConversations(draft: Draft, conversations: ConversationWire[]): void {
  for (const { id, unseenCount, roomType, conversationType = roomType } of conversations) {
    if (conversationType === CONVERSATION_TYPE_MENTION) changeThread(draft, id, { isMention: true });
    // A missing count keeps the stored one, but null is stored as 0.
    if (unseenCount !== undefined) changeThread(draft, id, { unseenCount: unseenCount || 0 });
  }
  addMessages(
    draft,
    conversations.map(({ lastMessage }) => lastMessage),
  );
}

/**
 * If following began at 100 and the last reply is at 140, ending it sets _sortTimeMs to 140; a
 * last reply at 80 leaves it unchanged. Repeating the current following value restarts nothing
 * unless startFollowTime is given.
 */
function follow(draft: Draft, id: string, following: boolean, startFollowTime?: number): void {
  const thread = getThread(draft, id);
  const lastTime = getTime(draft, thread.lastMessageId);
  const begins = following && !thread.following;
  const ends = !following && thread.following;
  changeThread(draft, id, {
    following,
    _startFollowTime: startFollowTime || (begins ? currentTime() : thread._startFollowTime),
    // the thread keeps the position of its last followed reply
    _sortTimeMs: ends && lastTime && lastTime >= thread._startFollowTime ? lastTime : thread._sortTimeMs,
  });
}

/** Applies a change to copies of both maps. Without changes the state stays the same object. */
function update(state: MessageState, change: (draft: Draft) => void): MessageState {
  // The inner map's result leaves the nested callbacks through this variable. withMutations
  // returns the original map if nothing in it changed, which the identity test below relies on.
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
        // Must come before addMessages: otherwise dropOldRows would find the page's own rows in
        // the list and trim them too.
        if (action.threadId) movePaging(draft, action.threadId, action);
        addMessages(draft, action.messages, action.threadId);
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
