import { useCallback, useRef, useState } from 'react';
import { useSelector, useStore } from 'react-redux';
import { useOperation } from 'common-components/registries';
import { currentTime } from 'platform/clock';
import { whenIdle } from 'platform/idle';
import { getThreadId, type ThreadPlace } from 'zelto-app-base/chat/messages/model/place';
import { selectMessageThreads } from 'zelto-app-base/chat/messages/selectors';
import { elapsedSince } from 'zelto-app-base/model/dates';
import { TIME_SEC } from 'zelto-app-base/model/domain';
import type { PagingToken } from 'zelto-app-base/model/records';
import type { RootState } from 'zelto-app-base/store/types';

/** Loading state of a thread. */
export interface MessagePages {
  hasMore: boolean;
  /** Whether messages are loading or may still be loaded. */
  isLoading: boolean;
  /** Whether the last page failed to load. */
  hasFailed: boolean;
  /** Loads the next older page, or the first one. */
  load(): Promise<void>;
  /** Loads the newest messages, at most once a second. Earlier calls are ignored. */
  refresh(): void;
}

/** Each loaded page changes the token, so an unchanged token after an attempt means that it failed. */
interface Attempt {
  token?: PagingToken;
  isOver: boolean;
}

export function useMessagePages({ conversationId, topicId, repliedThreadId }: ThreadPlace): MessagePages {
  const threadId = getThreadId({ conversationId, topicId, repliedThreadId }) ?? '';
  const { getState } = useStore<RootState>();
  const getToken = useCallback((state: RootState) => selectMessageThreads(state).get(threadId)?.prevToken, [threadId]);
  const token = useSelector(getToken);
  const refreshMessages = useOperation('refreshMessages');
  const loadMoreMessages = useOperation('loadMoreMessages');
  const refreshedAt = useRef(0);
  const [attempt, setAttempt] = useState<Attempt>();

  const load = useCallback(async () => {
    const place = { conversationId, topicId, repliedThreadId };
    const wanted = getToken(getState());
    setAttempt({ token: wanted, isOver: false });
    await (wanted ? loadMoreMessages(place) : refreshMessages(place));
    setAttempt({ token: wanted, isOver: true });
  }, [conversationId, topicId, repliedThreadId, getToken, getState, loadMoreMessages, refreshMessages]);

  const refresh = useCallback(() => {
    if (elapsedSince(refreshedAt.current) <= TIME_SEC) return;
    refreshedAt.current = currentTime();
    // a request for older messages runs separately
    if (getToken(getState()) === undefined) void load();
    // show the stored messages first
    else whenIdle(() => void refreshMessages({ conversationId, topicId, repliedThreadId }));
  }, [conversationId, topicId, repliedThreadId, getToken, getState, load, refreshMessages]);

  const isTried = token !== null && attempt !== undefined && attempt.token === token;
  const hasFailed = isTried && attempt.isOver;
  return {
    hasMore: Boolean(token) && !hasFailed,
    isLoading: !hasFailed && (Boolean(token) || isTried),
    hasFailed,
    load,
    refresh,
  };
}
