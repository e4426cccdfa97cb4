/*
 * Derives from the state what one message may offer and how it looks: buttons, topic, colours and
 * text size. `selectMessageContext` finds the conversation and lets `selectRoles` judge the author
 * and the user by it, then adds the values that don't depend on roles. Roles matter only in rooms.
 */
import { selectFromApp } from 'common-components/registries';
import { isAdminOrSuperVisorRole, isModRole, isRooms } from 'zelto-app-base/chat/conversations/model/predicates';
import { selectConversations, selectTopicColor, selectTopics } from 'zelto-app-base/chat/conversations/selectors';
import { CONVERSATION_TYPE_PM, USER_AUDIT_GOOD } from 'zelto-app-base/model/domain';
import { lookUp } from 'zelto-app-base/model/lookUp';
import type { ChatMessage, ConversationInfo } from 'zelto-app-base/model/records';
import { selectContacts } from 'zelto-app-base/people/selectors';
import type { Contact } from 'zelto-app-base/people/state';
import { selectToken, selectUserId } from 'zelto-app-base/session/selectors';
import type { RootState } from 'zelto-app-base/store/types';

/**
 * `reportButtonHidden` can only hide the button; when false or absent, the roles decide.
 */
interface Asked {
  message: ChatMessage;
  conversationId?: string;
  reportButtonHidden?: boolean;
}

/** The report button is hidden for people that the user knows or that were reviewed as good. */
const isTrusted = ({ connect, following, isFriend, auditLevel }: Contact) =>
  Boolean(connect || following || isFriend || auditLevel === USER_AUDIT_GOOD);

/** What the user can do with a message, depending on the roles of the user and the author. */
function selectRoles(state: RootState, conversation: ConversationInfo, { ownerId }: ChatMessage) {
  // Outside rooms nobody can report or manage, and the author's sex and interests stay undefined.
  if (!isRooms(conversation.conversationType)) return { isReportable: false, managerButtonHidden: true };
  const isManager = (id: string | null | undefined) => {
    const roles = lookUp(conversation.managerMap, id);
    return isAdminOrSuperVisorRole(roles) || isModRole(roles);
  };
  const owner = ownerId ? selectContacts(state)?.get(ownerId) : undefined;
  const isManagers = isManager(ownerId);
  // An author who is a manager can be reported even if the user follows them, and so can an author
  // missing from the contacts. The manager button needs a user who manages and an author who
  // doesn't: a moderator sees it on a member's message, but not on their own.
  return {
    isReportable: isManagers || !owner || !isTrusted(owner),
    managerButtonHidden: isManagers || !isManager(selectUserId(state)),
    ownerSex: owner?.sex,
    ownerInterestedSex: owner?.interests,
  };
}

/** Everything that is needed to draw a message, besides the message itself. */
export function selectMessageContext(state: RootState, asked: Asked) {
  const { message, conversationId } = asked;
  const userId = selectUserId(state) ?? undefined;
  const conversation = conversationId ? selectConversations(state)?.get(conversationId) : undefined;
  // If the conversation isn't known, the report button stays available and the manager button is
  // hidden.
  const { isReportable, ...roles } = conversation
    ? selectRoles(state, conversation, message)
    : { isReportable: true, managerButtonHidden: true };
  // Each call builds a new object, so results must be compared by field, not by identity.
  // `isReportable` is left out because it only feeds `reportButtonHidden`, which also covers the
  // user's own messages.
  return {
    ...roles,
    reportButtonHidden: asked.reportButtonHidden || !isReportable || message.ownerId === userId,
    userId,
    token: selectToken(state),
    avatarChangeKey: String(selectContacts(state)?.get(message.ownerId ?? '')?.revision ?? state.mediaState.avatarChangeKey),
    topicInfo: message.topicId ? selectTopics(state)?.get(message.topicId) : undefined,
    tintColor: selectTopicColor(state, message.topicId),
    conversationType: conversation?.conversationType ?? CONVERSATION_TYPE_PM,
    fontSizeMultiplier: selectFromApp('selectFontSizeMultiplier', state),
  };
}
