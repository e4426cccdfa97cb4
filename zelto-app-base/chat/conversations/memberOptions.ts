/*
 * Builds the menu for one member of a conversation from a single reading of the state. That
 * reading decides which options appear and what they will do; a press then runs a registered
 * operation or dispatches a change. Roles come from the conversation's `managerMap`, for the user
 * and the member alike.
 */
import { reduxContext, runOperation } from 'common-components/registries';
import { showOptions } from 'zelto-app-base/alerts/options';
import { EVENT_LOG_OPEN_CHAT_FROM_ROOM } from 'zelto-app-base/model/analytics';
import { CONVERSATION_SOURCE_TYPE_ROOM, CONVERSATION_TYPE_PM } from 'zelto-app-base/model/domain';
import { lookUp } from 'zelto-app-base/model/lookUp';
import { setFollow } from 'zelto-app-base/people/operations';
import { selectContacts } from 'zelto-app-base/people/selectors';
import { selectUserId } from 'zelto-app-base/session/selectors';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { commonLabels, commonSentences } from 'zelto-app-base/strings/common';
import { changeGroupAdmins, removeChatGroupMembers } from './members';
import { isAdminOrSuperVisorRole, isRooms } from './model/predicates';
import { selectConversations } from './selectors';

export function showMemberOptions(conversationId: string, memberId: string): ThunkAction<void> {
  return (dispatch, getState) => {
    const state = getState();
    const conversation = selectConversations(state)?.get(conversationId);
    const userId = selectUserId(state);
    // No menu opens for an unknown conversation, an empty member id or the user's own entry.
    if (!conversation || !memberId || memberId === userId) return;
    const isAdministrator = (id: string | null) => isAdminOrSuperVisorRole(lookUp(conversation.managerMap, id));
    const isManaged = isAdministrator(userId);
    const isAdmin = isAdministrator(memberId);
    const contact = selectContacts(state)?.get(memberId);
    // Outside rooms this is false, and spreading false into the `openChat` request adds nothing.
    const origin = isRooms(conversation.conversationType) && {
      eventLog: EVENT_LOG_OPEN_CHAT_FROM_ROOM,
      source: { type: CONVERSATION_SOURCE_TYPE_ROOM, id: conversationId } as const,
    };

    // Options whose condition fails stay in the array as falsy values, so `showOptions` has to
    // skip them. Following is offered only for a loaded contact who isn't followed yet.
    showOptions([
      reduxContext.openChat && {
        label: commonLabels.chat,
        onPress() {
          void runOperation('openChat', { conversationType: CONVERSATION_TYPE_PM, userIds: [memberId], ...origin });
        },
      },
      reduxContext.openUserPage && {
        label: commonLabels.viewProfile,
        onPress: () => void runOperation('openUserPage', { id: memberId }),
      },
      contact && !contact.following && { label: commonLabels.follow, onPress: () => void dispatch(setFollow(memberId, true)) },
      isManaged && {
        label: isAdmin ? commonSentences.dismissAdmin : commonSentences.promoteAdmin,
        // Uses the role from when the menu was opened: an administrator gives false and is
        // dismissed, another member gives true and is promoted.
        onPress: () => void dispatch(changeGroupAdmins(conversationId, [memberId], !isAdmin)),
      },
      isManaged && {
        label: commonSentences.removeFromGroup,
        onPress: () => void dispatch(removeChatGroupMembers(conversationId, [memberId])),
        isDestructive: true,
      },
    ]);
  };
}
