/*
 * Builds the menu for one chat message: copy, delete, details and, in rooms, moderation. The
 * helper functions return an option or a falsy value, and showChatMessageOptions hands the results
 * to showOptions in a fixed order. Which entries appear is decided from the state at the moment
 * the menu opens, whereas deletion reads the store again when it is pressed. Details and room
 * permissions run through operations registered in reduxContext, and their entries are left out
 * where nothing is registered.
 */
import { reduxContext, runOperation } from 'common-components/registries';
import { pick } from 'es-toolkit';
import { currentTime } from 'platform/clock';
import { type Option, showOptions } from 'zelto-app-base/alerts/options';
import { findCurrentId, selectMessages } from 'zelto-app-base/chat/messages/selectors';
import { recoverRevokedMessage, revokeMessage } from 'zelto-app-base/chat/sending/changes';
import { discardUnsent } from 'zelto-app-base/chat/sending/delivery';
import { copyText } from 'zelto-app-base/clipboard/copyText';
import { getMediaFromAttachments, getWebFromAttachments } from 'zelto-app-base/model/attachments';
import { TIME_MIN } from 'zelto-app-base/model/domain';
import { lookUp } from 'zelto-app-base/model/lookUp';
import { MESSAGE_STATUS_FAIL, MESSAGE_STATUS_REVOKE } from 'zelto-app-base/model/messages';
import type { ChatMessage } from 'zelto-app-base/model/records';
import { REPORT_CONTENT_TYPE_CHAT_MESSAGE } from 'zelto-app-base/model/reports';
import { extractPeopleTags, isBlank } from 'zelto-app-base/model/text';
import { reportContent } from 'zelto-app-base/moderation/operations';
import { selectContacts, selectPhoneBook } from 'zelto-app-base/people/selectors';
import { selectUserId } from 'zelto-app-base/session/selectors';
import type { Dispatch, RootState, ThunkAction } from 'zelto-app-base/store/types';
import { commonLabels } from 'zelto-app-base/strings/common';
import { isStaging } from 'zelto-app-base/updater/selectors';
import { isAdminOrSuperVisorRole, isManagerRole, isRooms } from './model/predicates';
import { selectConversations } from './selectors';

/** Reports only the first message. */
export const onReportChatMessages = ({ messageIds }: { messageIds: string[] }) =>
  reportContent({ contentType: REPORT_CONTENT_TYPE_CHAT_MESSAGE, contentId: messageIds[0]! });

/** Returns the link that was sent, or the displayed text. Returns nothing for messages with media. */
function findCopied(state: RootState, { text, attachments }: ChatMessage): string | null | undefined {
  // This check comes first, so a message with a picture and a caption offers neither of them for
  // copying.
  if (getMediaFromAttachments(attachments)) return undefined;
  const link = getWebFromAttachments(attachments)?.url;
  // Only a missing url falls through to the text. The people tags in it are resolved with the
  // contacts and the phone book, so the result depends on the whole state and not just on the
  // message.
  return link ?? extractPeopleTags(text, selectContacts(state), selectPhoneBook(state)).text;
}

/** How long a message counts as recent, in milliseconds. */
const FRESH_TIME = 15 * TIME_MIN;

/** Looks up the message again, because it may have been delivered or may have failed while its options were open. */
function deleteMessage(shownId: string): ThunkAction<void> {
  return (dispatch, getState) => {
    // The status check and the deletion below must both use this id, because the message may no
    // longer be stored under the one that was shown.
    const id = findCurrentId(getState(), shownId);
    const hasFailed = selectMessages(getState()).get(id)?.status === MESSAGE_STATUS_FAIL;
    // A failed message is discarded as unsent. Any other status, and also a message that is no
    // longer in the store, leads to revoking.
    void dispatch(hasFailed ? discardUnsent([id]) : revokeMessage(id));
  };
}

/**
 * Gives no option for a message that is already revoked. Freshness changes only the label: the
 * action is the same for both labels.
 */
function offerDeletion(dispatch: Dispatch, { id, status, createdTimeMs }: ChatMessage, isOwn: boolean): Option | false {
  if (status === MESSAGE_STATUS_REVOKE) return false;
  const isFailed = isOwn && status === MESSAGE_STATUS_FAIL;
  // A missing or zero creation time counts as not fresh. The limit is inclusive: a message created
  // exactly 15 minutes ago is still fresh, one millisecond later it isn't.
  const isFresh = isOwn && Boolean(createdTimeMs) && currentTime() - createdTimeMs! <= FRESH_TIME;
  return {
    label: isFresh && !isFailed ? commonLabels.deleteCompletely : commonLabels.delete,
    onPress: () => dispatch(deleteMessage(id)),
    isDestructive: true,
  };
}

/**
 * Falsy when no openMessageInfo is registered, so callers can put the result straight into a list
 * of options.
 */
const offerInfo = ({ id }: ChatMessage) =>
  reduxContext.openMessageInfo && {
    label: commonLabels.infoDetail,
    onPress: () => void runOperation('openMessageInfo', { id }),
  };

/** In rooms: moderation options for someone else's message, unless that person manages the room. */
function offerModeration(dispatch: Dispatch, state: RootState, message: ChatMessage) {
  const { id, ownerId, status, conversationId = '' } = message;
  const room = selectConversations(state)?.get(conversationId);
  // An empty list rather than false, because the caller spreads the result.
  if (!room || !isRooms(room.conversationType)) return [];
  const own = lookUp(room.managerMap, selectUserId(state));
  // Moderators count as managers further down, but this narrower test leaves them without
  // recovery: { mod: true } gives false here.
  const isRecoverable = status === MESSAGE_STATUS_REVOKE && isAdminOrSuperVisorRole(own);
  // Falsy when the owner is unknown or no showRoomAdminOptions is registered. A manager then gets
  // neither this entry nor the report entry.
  const decide = ownerId !== undefined &&
    reduxContext.showRoomAdminOptions && {
      label: commonLabels.permissions,
      onPress: () => void runOperation('showRoomAdminOptions', { conversationId, userId: ownerId }),
    };
  const report = { label: commonLabels.report, onPress: () => dispatch(onReportChatMessages({ messageIds: [id] })) };
  // Details are offered here only for a revoked message. The caller omits them for that status, so
  // the entry can't appear twice. The last entry depends on both people: nothing if the owner is a
  // manager, otherwise permissions for a manager and reporting for everyone else.
  return [
    isRecoverable && {
      label: commonLabels.recover,
      onPress: () => dispatch(recoverRevokedMessage({ messageId: id })),
    },
    isRecoverable && offerInfo(message),
    !isManagerRole(lookUp(room.managerMap, ownerId)) && (isManagerRole(own) ? decide : report),
  ];
}

const LOGGED_FIELDS = [
  'id',
  'status',
  'ownerId',
  'text',
  'attachments',
  'createdTime',
  'createdTimeMs',
  'ageInMs',
  'conversationId',
  'expiryTime',
  'memberSeenCount',
  'reactions',
  'repliedThreadId',
  'targetMessageId',
  'totalPendingMemberSeen',
  'type',
] as const;

/**
 * Fields outside the list are dropped, and listed fields that the message lacks don't appear in
 * the output.
 */
const toJson = (message: object) => JSON.stringify(pick(message as Record<string, unknown>, LOGGED_FIELDS));

export function showChatMessageOptions(messageId: string): ThunkAction<void> {
  return (dispatch, getState) => {
    const state = getState();
    const message = selectMessages(state).get(messageId);
    // The message may have left the store since it was displayed; then no menu opens.
    if (!message) return;
    const isOwn = message.ownerId === selectUserId(state);
    // True for every status except failed and revoked, so it doesn't prove that the message was
    // delivered.
    const isSent = message.status !== MESSAGE_STATUS_FAIL && message.status !== MESSAGE_STATUS_REVOKE;
    const copied = findCopied(state, message);
    showOptions(
      [
        !isBlank(copied) && { label: commonLabels.copy, onPress: () => void copyText(copied) },
        offerDeletion(dispatch, message, isOwn),
        isSent && offerInfo(message),
        ...(isOwn ? [] : offerModeration(dispatch, state, message)),
        isStaging(state) && { label: 'To JSON', onPress: () => void copyText(toJson(message)) },
      ],
      isStaging(state) ? message.createdTime : undefined,
    );
  };
}
