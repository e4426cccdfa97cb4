import { useCallback, useRef, useState } from 'react';
import { useSelector, useStore } from 'react-redux';
import { useOperation } from 'common-components/registries';
import { getThreadId, type ThreadPlace } from 'zelto-app-base/chat/messages/model/place';
import { selectMessageThreads } from 'zelto-app-base/chat/messages/selectors';
import { TIME_SEC } from 'zelto-app-base/model/domain';
import type { PagingToken } from 'zelto-app-base/model/records';
import type { RootState } from 'zelto-app-base/store/types';

/** How a thread is loaded, from its newest page on. */
export interface MessagePages {
  /** Whether older messages can be asked for. */
  hasMore: boolean;
  /** Whether more are to come, or may be. */
  isLoading: boolean;
  /** The last page that was asked for didn't come. */
  hasFailed: boolean;
  /** Loads the page before the oldest message, or the first. */
  load(): Promise<void>;
  /** Brings the newest messages, at most once a second: what is asked for sooner is dropped. */
  refresh(): void;
}

/** A page that has come leads on to another one, so the same token twice means that none did. */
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
    const elapsed = Date.now() - refreshedAt.current;
    // it is negative after the clock was set back
    if (elapsed >= 0 && elapsed <= TIME_SEC) return;
    refreshedAt.current = Date.now();
    // older messages that are asked for meanwhile have an end of their own
    if (getToken(getState()) === undefined) void load();
    else void refreshMessages({ conversationId, topicId, repliedThreadId });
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
