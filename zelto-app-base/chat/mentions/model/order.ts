/*
 * Picks the mentions out of all conversations and orders their ids by latest activity, newest
 * first.
 */
import type { Map } from 'immutable';
import { CONVERSATION_TYPE_MENTION } from 'zelto-app-base/model/domain';
import { getLastMessage } from 'zelto-app-base/model/names';
import type { ChatMessage, ConversationInfo, MessageThread } from 'zelto-app-base/model/records';

type Threads = Map<string, MessageThread>;
type Messages = Map<string, ChatMessage>;

/** The ids of the user's mentions, those with the latest replies first. */
export function listMentions(conversations: Map<string, ConversationInfo>, threads: Threads, messages: Messages): string[] {
  // The spread makes a new array, so sorting in place is harmless to the store. A mention written
  // at 10 with a last reply at 40 sorts as 40; without a usable reply time it sorts as 10, and
  // without either as 0, at the end. Equal times keep the order of the map, because the sort is
  // stable.
  return [...conversations.values()]
    .filter(({ conversationType }) => conversationType === CONVERSATION_TYPE_MENTION)
    .map(({ id, createdTimeMs }) => ({
      id,
      time: getLastMessage(threads.get(id), messages)?.createdTimeMs || createdTimeMs || 0,
    }))
    .sort((one, other) => other.time - one.time)
    .map(({ id }) => id);
}
