/*
 * Feeds a screen reader log with messages that arrive while a thread is open. The component
 * listens to the store directly rather than through a selector hook, and draws again only when
 * there is something to say. On each change of the messages it collects the current news, compares
 * them with the previous ones and turns the difference into lines.
 */
import { useEffect, useState } from 'react';
import { useStore } from 'react-redux';
import { currentTime } from 'platform/clock';
import { SpokenLog, type SpokenLine } from 'platform/spokenLog';
import { summarize } from 'zelto-app-base/chat/list/model/summary';
import { selectMessages } from 'zelto-app-base/chat/messages/selectors';
import { MESSAGE_STATUS_FAIL, MESSAGE_TYPE_SYSTEM } from 'zelto-app-base/model/messages';
import type { ChatMessage } from 'zelto-app-base/model/records';
import { extractPeopleTags } from 'zelto-app-base/model/text';
import { selectContacts, selectPhoneBook, selectShownName } from 'zelto-app-base/people/selectors';
import { selectUserId } from 'zelto-app-base/session/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import { messageLabels } from 'zelto-app-base/strings/chat';

/** New messages by others in a thread, and the user's own failed ones. */
function findNews(state: RootState, threadId: string, since: number): Map<string, ChatMessage> {
  const userId = selectUserId(state);
  const news = new Map<string, ChatMessage>();
  for (const message of selectMessages(state).values()) {
    const { id, type, ownerId, status, createdTimeMs = 0, conversationId, topicId, repliedThreadId } = message;
    // A message by someone else is news by its date, the user's own only as long as its status is
    // failed.
    const isNews = ownerId === userId ? status === MESSAGE_STATUS_FAIL : createdTimeMs > since;
    // The thread may be a conversation, a topic or a reply thread, so its id is compared with all
    // three.
    if (isNews && type !== MESSAGE_TYPE_SYSTEM && [conversationId, topicId, repliedThreadId].includes(threadId))
      news.set(id, message);
  }
  return news;
}

function describe(state: RootState, message: ChatMessage): string {
  const { text = '' } = extractPeopleTags(summarize(message), selectContacts(state), selectPhoneBook(state));
  const { status, ownerId, ownerName } = message;
  return `${status === MESSAGE_STATUS_FAIL ? messageLabels.status.fail : selectShownName(state, ownerId, ownerName)}: ${text}`;
}

/** Announces new and failed messages to screen readers. */
export function ChatNews({ threadId }: { threadId: string }) {
  const store = useStore<RootState>();
  const [lines, setLines] = useState<readonly SpokenLine[]>([]);
  useEffect(() => {
    // Older pages that load later have earlier dates and stay silent.
    const openedAt = currentTime();
    let messages = selectMessages(store.getState());
    // What is in the store already counts as announced, including the user's earlier failures.
    let announced = findNews(store.getState(), threadId, openedAt);
    // Gives each line an id of its own, even when a message is announced twice.
    let lastId = 0;
    return store.subscribe(() => {
      const state = store.getState();
      // The store calls this after every action, so the scan of all messages is skipped while the
      // message map is the same object.
      if (selectMessages(state) === messages) return;
      messages = selectMessages(state);
      const news = findNews(state, threadId, openedAt);
      const fresh = [...news.values()].filter(({ id }) => !announced.has(id));
      // Replaced, not merged: a failed message that is being sent again drops out, and is
      // announced again if it fails once more.
      announced = news;
      if (!fresh.length) return;
      const added = fresh.map((message) => ({ id: (lastId += 1), text: describe(state, message) }));
      setLines((shown) => [...shown, ...added].slice(-KEPT));
    });
  }, [store, threadId]);
  return <SpokenLog lines={lines} />;
}

/** How many lines to keep; older ones have already been read out. */
const KEPT = 3;
