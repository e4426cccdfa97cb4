/*
 * Reads from the store what a composer must know about the conversation it writes to: whether the
 * partner is blocked, whether the user may act there, and how the field should look. Each hook
 * passes the conversation id to selectors inside `useSelector`, so its result follows the store.
 * Nothing is dispatched or kept here.
 */
import { useSelector } from 'react-redux';
import { PRIMARY } from 'common-components/theme/colors';
import { hasConversationPermission } from 'zelto-app-base/chat/conversations/model/predicates';
import {
  selectConversations,
  selectPartnerId,
  selectTopicColor,
  selectTopics,
} from 'zelto-app-base/chat/conversations/selectors';
import { CHAT_QUICK_LIKE_ACTION } from 'zelto-app-base/model/messages';
import type { ChatTheme } from 'zelto-app-base/model/records';
import { selectContacts } from 'zelto-app-base/people/selectors';
import { selectGlobalPermissions } from 'zelto-app-base/session/selectors';
import type { RootState } from 'zelto-app-base/store/types';

/**
 * The base under every theme returned below. It is also returned itself for a topic without a
 * colour, so callers must not modify it.
 */
const DEFAULT_THEME = { tintColor: PRIMARY, action: CHAT_QUICK_LIKE_ACTION } as const;

/** The partner in a private conversation, if the user has blocked them. */
export function useBlockedChatter(conversationId: string): string | undefined {
  return useSelector((state: RootState) => {
    const partnerId = selectPartnerId(state, conversationId);
    // Yields the id instead of the contact, so other changes to the contact cause no new render.
    return partnerId && selectContacts(state)?.get(partnerId)?.blocking ? partnerId : undefined;
  });
}

/** Whether the user has all these permissions in a conversation. */
export function useChatPermissions(conversationId: string, permissions: readonly string[]): boolean {
  return useSelector((state: RootState) => {
    // Both places must grant each permission. The object is new on every run, which causes no
    // extra renders because the selector returns only a boolean. An empty list of permissions
    // gives true.
    const places = [{ permissions: selectGlobalPermissions(state) }, selectConversations(state)?.get(conversationId)];
    return places.every((place) => permissions.every((permission) => hasConversationPermission(place, permission)));
  });
}

/** Theme and placeholder of the composer. The placeholder says where the message will be sent. */
export function useChatLooks(conversationId: string, topicId: string | null | undefined, given: ChatTheme | undefined) {
  const theme = useSelector((state: RootState) => selectConversations(state)?.get(conversationId)?.theme);
  const title = useSelector((state: RootState) => selectConversations(state)?.get(conversationId)?.title);
  const topicTitle = useSelector((state: RootState) => selectTopics(state)?.get(topicId ?? '')?.title);
  const topicColor = useSelector((state: RootState) => selectTopicColor(state, topicId));
  // A given theme wins and leaves out the placeholder. This can't move above the selectors,
  // because hooks must run in the same order in every render.
  if (given) return { theme: { ...DEFAULT_THEME, ...given } };
  if (!topicId) return { theme: { ...DEFAULT_THEME, ...theme }, placeholder: title };
  // Inside a topic the conversation's own theme is ignored: only the tint can differ from the
  // defaults.
  return { theme: topicColor ? { ...DEFAULT_THEME, tintColor: topicColor } : DEFAULT_THEME, placeholder: topicTitle };
}
