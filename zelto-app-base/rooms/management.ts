/*
 * Builds the option sheet through which a room's managers act on a member. The user's role comes
 * from the stored conversation's managerMap, so the room must be loaded before; an unknown room
 * gives no role and no sheet. The role decides which entries are offered, and pressing one
 * dispatches the matching thunk. Nothing waits for these thunks, so their effects show up later.
 */
import { showOptions } from 'zelto-app-base/alerts/options';
import { removeConversationMembers } from 'zelto-app-base/chat/conversations/infos';
import { isAdminOrSuperVisorRole, isModRole } from 'zelto-app-base/chat/conversations/model/predicates';
import { selectConversations } from 'zelto-app-base/chat/conversations/selectors';
import {
  USER_PERMISSION_SEND_AUDIO_CONVERSATION,
  USER_PERMISSION_SEND_PHOTO_CONVERSATION,
  USER_PERMISSION_SEND_TEXT_CONVERSATION,
  USER_PERMISSION_SEND_VIDEO_CONVERSATION,
} from 'zelto-app-base/model/domain';
import { lookUp } from 'zelto-app-base/model/lookUp';
import { getPhoneBookName } from 'zelto-app-base/model/names';
import { toInlineText } from 'zelto-app-base/model/text';
import { isModerator } from 'zelto-app-base/moderation/selectors';
import { selectContacts, selectPhoneBook } from 'zelto-app-base/people/selectors';
import { PERMISSION_DENIED } from 'zelto-app-base/permissions/state';
import { changeConversationPermission } from 'zelto-app-base/service-client/rooms';
import { selectUserId } from 'zelto-app-base/session/selectors';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { commonLabels } from 'zelto-app-base/strings/common';
import { adminBlockChatFeature, banMemberFromRooms, decide } from './bans';

/** Denies everything that can be written in a room. */
const SILENCE = {
  [USER_PERMISSION_SEND_TEXT_CONVERSATION]: PERMISSION_DENIED,
  [USER_PERMISSION_SEND_VIDEO_CONVERSATION]: PERMISSION_DENIED,
  [USER_PERMISSION_SEND_PHOTO_CONVERSATION]: PERMISSION_DENIED,
  [USER_PERMISSION_SEND_AUDIO_CONVERSATION]: PERMISSION_DENIED,
} as const;

/** Shows a room manager's options for a member. Shows nothing to other users. */
export function showRoomAdminOptions({
  conversationId: id,
  userId,
}: {
  conversationId: string;
  userId: string;
}): ThunkAction<void> {
  return (dispatch, getState) => {
    const state = getState();
    const ownId = selectUserId(state);
    // The empty object stands in for an unknown room or one without managers, so the lookup finds
    // no role.
    const own = lookUp(selectConversations(state)?.get(id)?.managerMap ?? {}, ownId);
    const isAdmin = isAdminOrSuperVisorRole(own);
    // Managers get no options for themselves, so they can't mute or ban their own account here.
    if (userId === ownId || !(isAdmin || isModRole(own))) return;
    // Bans need both the admin role in this room and moderator status; a moderator who is merely a
    // mod of the room doesn't get them.
    const isBanning = isAdmin && isModerator(state);
    // Entries whose condition fails are left in the list as false, which showOptions has to skip.
    showOptions(
      [
        {
          label: commonLabels.banChat,
          // Mutes the member in this room by denying all four send permissions in one request; the
          // membership stays.
          onPress: () =>
            void dispatch(decide((token) => changeConversationPermission(token, { id, userId, permissions: SILENCE }))),
        },
        isAdmin && {
          label: commonLabels.kickOutRoom,
          // Removes the member without banning them, so they can join again.
          onPress: () => void dispatch(removeConversationMembers({ id, memberIds: [userId] })),
        },
        isBanning && {
          label: commonLabels.banFromThisRoom,
          // Passing roomIds limits the ban to this room.
          onPress: () => void dispatch(banMemberFromRooms({ memberId: userId, roomIds: [id] })),
        },
        isBanning && {
          label: commonLabels.banFromAllRooms,
          // Leaving out roomIds widens the ban to all rooms, so the two calls must not be
          // confused.
          onPress: () => void dispatch(banMemberFromRooms({ memberId: userId })),
        },
        isBanning && {
          label: commonLabels.banChatFeature,
          onPress: () => void dispatch(adminBlockChatFeature(userId)),
          isDestructive: true,
        },
      ],
      toInlineText(getPhoneBookName(userId, selectContacts(state), selectPhoneBook(state))) ?? undefined,
    );
  };
}
