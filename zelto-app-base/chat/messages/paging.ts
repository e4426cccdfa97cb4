import { addMessages, changeRepliesVisibleCount, trimMessages } from 'zelto-app-base/chat/actions';
import { settleArrived } from 'zelto-app-base/chat/sending/delivery';
import { toMsFromIso8601 } from 'zelto-app-base/model/dates';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { createPageAdder } from 'zelto-app-base/model/paging';
import type { ChatMessageWire, MessageIndexEntry, PagingToken } from 'zelto-app-base/model/records';
import * as service from 'zelto-app-base/service-client/chat';
import { inSession } from 'zelto-app-base/session/inSession';
import { selectPerson, selectToken } from 'zelto-app-base/session/selectors';
import type { Operation, RootState } from 'zelto-app-base/store/types';
import { activityOf } from './model/merging';
import { getThreadId, type ThreadPlace } from './model/place';
import { readMessage } from './model/reading';
import { isLocalMessageId } from './model/status';
import { countLoadedRows, selectMessages, selectMessageThreads } from './selectors';

function getThreadType({ conversationId, topicId, repliedThreadId }: ThreadPlace) {
  if (repliedThreadId) return repliedThreadId === conversationId ? 'mention' : 'reply';
  return topicId ? 'topic' : 'main';
}

const PAGE_SIZE = DeviceInfo.isIos ? 30 : 10;

type Rows = readonly MessageIndexEntry[];

const withTime = (message: ChatMessageWire): ChatMessageWire => ({
  ...message,
  createdTimeMs: toMsFromIso8601(message.createdTime) ?? undefined,
});

/** Prepares a message from a page together with its replies. */
function read(copy: ChatMessageWire): ChatMessageWire {
  const message = withTime(readMessage(copy));
  const { thread } = message;
  if (!thread?.messages?.length) return message;
  const messages = newestFirst(thread.messages.map((reply) => withTime(readMessage(reply))));
  return { ...message, thread: { ...thread, messages }, _sortTimeMs: messages[0]?.createdTimeMs };
}

/** Some lists are sorted oldest first. */
function newestFirst(page: ChatMessageWire[]): ChatMessageWire[] {
  const [first, last] = [page[0], page.at(-1)];
  return first && last && activityOf(first) < activityOf(last) ? page.toReversed() : page;
}

/**
 * Returns how many of the current rows to keep when the newest page arrives. `listed` are the rows at the time of the
 * request. If the page doesn't reach the older rows, they are dropped, because the messages in between would be
 * missing. If the service has nothing older, they were deleted.
 */
function countKept(rows: Rows, listed: Rows, page: readonly ChatMessageWire[], hasMore: boolean): number {
  const oldest = page.at(-1);
  if (hasMore && rows.some(({ id }) => id === oldest?.id)) return rows.length;
  const time = oldest ? activityOf(oldest) : Infinity;
  const kept = new Set(page.map(({ id }) => id));
  const older = new Set(listed.flatMap(({ id }) => (kept.has(id) || isLocalMessageId(id) ? [] : id)));
  const index = rows.findIndex((row) => row.time < time && older.has(row.id));
  return index < 0 ? rows.length : index;
}

interface PageRequest extends ThreadPlace {
  prevToken?: PagingToken;
  size?: number;
}

const loadPage = ({ prevToken, size = PAGE_SIZE, ...place }: PageRequest, threadId: string): Operation<boolean> =>
  inSession(async ({ token, dispatch, getState, load }) => {
    const getThread = () => selectMessageThreads(getState()).get(threadId);
    let listed = getThread()?.messageIds ?? [];
    const addPage = createPageAdder(() => getThread()?.prevToken, prevToken);
    const add = (page: service.MessagePage = {}) => {
      const messages = page.messages && newestFirst(page.messages.map(read));
      const olderToken = (messages?.length && page.prevToken) || null;
      if (!prevToken && messages) {
        const rows = getThread()?.messageIds ?? [];
        const count = countKept(rows, listed, messages, olderToken !== null);
        if (count < rows.length) dispatch(trimMessages({ threadId, count }));
      }
      dispatch(addMessages({ messages, threadId, prevToken: olderToken, refresh: !prevToken }));
      dispatch(settleArrived(messages?.flatMap((message) => [message, ...(message.thread?.messages ?? [])]) ?? []));
      listed = getThread()?.messageIds ?? [];
    };
    const query = { threadId, threadType: getThreadType(place), prevToken, size, viewMode: 'tree' } as const;
    await load(service.getMessages(token, query), (page) => addPage(() => add(page)));
    return true;
  });

/** The pages being loaded. A second request for the same page waits for the first one. */
const loading = new Map<string, Promise<boolean | undefined>>();

/** Includes the user, because the next user gets nothing from the pages of the previous one. */
const nameLoad = (state: RootState, place: PageRequest) => [selectPerson(state), getThreadId(place), place.prevToken].join(' ');

/** Whether the newest page of a thread is loading. It may lack messages that arrive meanwhile. */
export const isLoadingMessages = (state: RootState, threadId: string | null | undefined) =>
  loading.has(nameLoad(state, { conversationId: threadId ?? undefined }));

/** Loads one page of a thread; without a token, the newest one. */
export function _getMessages(request: PageRequest): Operation<boolean> {
  return async (dispatch, getState) => {
    const threadId = getThreadId(request);
    if (!threadId) return undefined;
    const key = nameLoad(getState(), request);
    const page = loading.get(key) ?? dispatch(loadPage(request, threadId)).finally(() => loading.delete(key));
    loading.set(key, page);
    return page;
  };
}

export function refreshMessages({ conversationId, topicId, repliedThreadId }: ThreadPlace): Operation<boolean> {
  return _getMessages({ conversationId, topicId, repliedThreadId });
}

/** Loads the newest page after pushes were lost. A page that is already loading may lack the latest messages. */
export function catchUpOnMessages(place: ThreadPlace): Operation {
  return async (dispatch, getState) => {
    await loading.get(nameLoad(getState(), place));
    await dispatch(refreshMessages(place));
  };
}

/**
 * A list requests more only once when its end is reached. If a page adds nothing at the end, the next one is loaded
 * too. If the service repeats its page tokens, the list counts as complete.
 */
export function loadMoreMessages({ conversationId, topicId, repliedThreadId }: ThreadPlace): Operation {
  return async (dispatch, getState) => {
    const place = { conversationId, topicId, repliedThreadId };
    const threadId = getThreadId(place) ?? '';
    const getToken = () => selectMessageThreads(getState()).get(threadId)?.prevToken;
    const findOldest = () =>
      selectMessageThreads(getState()).get(threadId)?.messageIds[countLoadedRows(getState(), threadId) - 1]?.id;
    const oldestId = findOldest();
    const tokens = new Set<string>();
    for (let token = getToken(); token && findOldest() === oldestId; token = getToken()) {
      tokens.add(token);
      await dispatch(_getMessages({ ...place, prevToken: token }));
      // the page has failed
      if (getToken() === token) return;
      if (tokens.has(getToken() ?? '')) dispatch(addMessages({ threadId, prevToken: null }));
    }
  };
}

/** Shows all loaded replies to a message and loads more. */
export function loadMoreChatReplies(threadId: string): Operation {
  return async (dispatch, getState) => {
    dispatch(changeRepliesVisibleCount({ threadId }));
    const state = getState();
    const thread = selectMessageThreads(state).get(threadId);
    const root = selectMessages(state).get(threadId);
    if (!selectToken(state) || !thread || !root) return;
    const place = { conversationId: root.conversationId, repliedThreadId: threadId };
    await dispatch(thread.prevToken === undefined ? refreshMessages(place) : loadMoreMessages(place));
  };
}
