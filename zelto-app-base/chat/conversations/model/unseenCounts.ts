/*
 * Adds up unseen messages, and the conversations that contain them, separately for four kinds of
 * conversation. Conversations supply the kind and threads supply the number, matched by id. The
 * last result is kept in a module variable and reused while both maps are the same objects, so
 * changes must arrive as new maps.
 */
import type { Map } from 'immutable';
import { CONVERSATION_STATUS_DELETED, CONVERSATION_TYPE_MENTION } from 'zelto-app-base/model/domain';
import type { ConversationInfo } from 'zelto-app-base/model/records';
import { isAccepted, isRooms } from './predicates';

type Kind = 'accepted' | 'ignored' | 'mentioned' | 'room';

/** Numbers of unseen messages and of conversations that contain them. */
export type UnseenCounts = Record<`${Kind}Unseen${'Message' | 'Conversation'}Count`, number>;

type Conversations = Map<string, ConversationInfo> | null | undefined;
type Threads = Map<string, { unseenCount?: number }> | null | undefined;

const NOTHING_UNSEEN: UnseenCounts = {
  acceptedUnseenMessageCount: 0,
  acceptedUnseenConversationCount: 0,
  ignoredUnseenMessageCount: 0,
  ignoredUnseenConversationCount: 0,
  mentionedUnseenMessageCount: 0,
  mentionedUnseenConversationCount: 0,
  roomUnseenMessageCount: 0,
  roomUnseenConversationCount: 0,
};

/**
 * The type is checked before the settings, so a room or mention that isn't accepted doesn't count
 * as ignored.
 */
function kindOf({ conversationType, settings }: ConversationInfo): Kind {
  if (conversationType === CONVERSATION_TYPE_MENTION) return 'mentioned';
  if (isRooms(conversationType)) return 'room';
  return isAccepted(settings) ? 'accepted' : 'ignored';
}

function count(conversations: Conversations, threads: Threads): UnseenCounts {
  if (!conversations || !threads) return NOTHING_UNSEEN;
  // A copy, because the loop adds to it and the shared zeros must stay zero.
  const counts = { ...NOTHING_UNSEEN };
  for (const [id, conversation] of conversations) {
    const unseenCount = threads.get(id)?.unseenCount ?? 0;
    // Conversations without a thread have 0 and are skipped here too, so they don't raise the
    // conversation count.
    if (unseenCount <= 0 || conversation.status === CONVERSATION_STATUS_DELETED) continue;
    const kind = kindOf(conversation);
    counts[`${kind}UnseenMessageCount`] += unseenCount;
    counts[`${kind}UnseenConversationCount`] += 1;
  }
  return counts;
}

/**
 * Holds a single result; a call with other maps replaces it.
 */
let latest: { conversations: Conversations; threads: Threads; counts: UnseenCounts } | undefined;

/** Called on every store change, so it recounts only when conversations or threads have changed. */
export function getUnseenMessageCount(conversations: Conversations, threads: Threads): UnseenCounts {
  if (!latest || latest.conversations !== conversations || latest.threads !== threads) {
    latest = { conversations, threads, counts: count(conversations, threads) };
  }
  return latest.counts;
}
