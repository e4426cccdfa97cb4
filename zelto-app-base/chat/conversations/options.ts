/*
 * Builds the menus and confirmation dialogs for conversations and chat contacts. The menu
 * functions return a thunk that reads the store once when dispatched, works out which entries
 * apply and hands them to showOptions. Operations run later, from the callback of the pressed
 * button, so the choice of entries reflects the moment of opening and isn't renewed while the menu
 * is shown. Operations started with void aren't awaited, and their results aren't looked at here.
 */
import { alert } from 'platform/dialogs';
import { showOptions } from 'zelto-app-base/alerts/options';
import { selectMessageThreads } from 'zelto-app-base/chat/messages/selectors';
import { seenMessage } from 'zelto-app-base/chat/sending/attention';
import { CONVERSATION_TYPE_PM, TIME_SEC } from 'zelto-app-base/model/domain';
import { lookUp } from 'zelto-app-base/model/lookUp';
import { getPhoneBookName } from 'zelto-app-base/model/names';
import type { ConversationInfo, ConversationSettings } from 'zelto-app-base/model/records';
import { toInlineText } from 'zelto-app-base/model/text';
import { blockUsers, removeChatContacts, setFollow } from 'zelto-app-base/people/operations';
import { blockUserWithAlert } from 'zelto-app-base/people/options';
import { selectContacts, selectPhoneBook } from 'zelto-app-base/people/selectors';
import { selectUserId } from 'zelto-app-base/session/selectors';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { commonLabels, commonSentences } from 'zelto-app-base/strings/common';
import { changeChatcamAutoplayMode } from './infos';
import { isAccepted, isAdminOrSuperVisorRole } from './model/predicates';
import { acceptConversation, deleteConversations, dismissConversations, ignoreConversation } from './operations';
import { selectConversations } from './selectors';

type Opener = ThunkAction<void>;

/** Deletes the group's messages for all members after a confirmation. */
export function dismissGroupWithAlert(conversationId: string, onDismiss?: () => void): Opener {
  return (dispatch) => {
    // The callback runs as soon as the request is started, so it can't tell whether the dismissal
    // succeeded.
    function dismiss() {
      void dispatch(dismissConversations([conversationId]));
      onDismiss?.();
    }
    alert({
      title: commonLabels.dismissGroup,
      message: commonSentences.dismissGroupInform,
      buttons: [
        { text: commonLabels.close, style: 'cancel' },
        { text: commonLabels.dismiss, onPress: dismiss },
      ],
    });
  };
}

/**
 * Gives the first member id that differs from the user's: members "hoa" and "lan" with user "hoa"
 * give "lan". An empty map, or one with only the user in it, gives undefined.
 */
const findOther = ({ members }: ConversationInfo, userId: string | null) => members.keySeq().find((id) => id !== userId);

/**
 * Hands the other member to blockUserWithAlert, along with a callback that deletes the
 * conversation. If there is no other member, nothing happens and no dialog opens.
 */
function blockOther(conversation: ConversationInfo): Opener {
  return (dispatch, getState) => {
    const otherId = findOther(conversation, selectUserId(getState()));
    const forget = () => void dispatch(deleteConversations([conversation.id]));
    if (otherId) dispatch(blockUserWithAlert(otherId, forget));
  };
}

/**
 * An entry whose condition fails is passed as false in its place, so the order of the rest is
 * fixed. An unknown conversation opens no menu.
 */
export function showConversationOptions(conversationId: string): Opener {
  return (dispatch, getState) => {
    const state = getState();
    const conversation = selectConversations(state)?.get(conversationId);
    if (!conversation) return;
    const isPrivate = conversation.conversationType === CONVERSATION_TYPE_PM;
    // A missing thread and a count of 0 both mean there is nothing to mark as read.
    const isUnseen = Boolean(selectMessageThreads(state).get(conversationId)?.unseenCount);
    const isManager = isAdminOrSuperVisorRole(lookUp(conversation.managerMap, selectUserId(state)));
    // Worked out for every conversation, but offered in private ones only.
    const choice = isAccepted(conversation.settings)
      ? { label: commonLabels.ignore, onPress: () => void dispatch(ignoreConversation(conversationId)) }
      : { label: commonLabels.accept, onPress: () => void dispatch(acceptConversation(conversationId)) };
    showOptions([
      isPrivate && choice,
      isUnseen && { label: commonLabels.markAsRead, onPress: () => void dispatch(seenMessage(conversationId)) },
      isPrivate && {
        label: commonLabels.deleteConversationBothSides,
        // Starts at once, whereas the group entry below goes through dismissGroupWithAlert and its
        // confirmation.
        onPress: () => void dispatch(dismissConversations([conversationId])),
      },
      !isPrivate &&
        isManager && {
          label: commonLabels.dismissGroup,
          onPress: () => dispatch(dismissGroupWithAlert(conversationId)),
        },
      isPrivate &&
        !conversation.members.isEmpty() && {
          label: commonLabels.block,
          onPress: () => dispatch(blockOther(conversation)),
          isDestructive: true,
        },
    ]);
  };
}

type AutoplayMode = NonNullable<ConversationSettings['chatcamAutoplayMode']>;

/** Offers the other autoplay modes for the live cameras of the conversation's members. */
export function showConversationChatcamAutoplayOptions({ conversationId }: { conversationId: string }): Opener {
  return (dispatch, getState) => {
    const conversation = selectConversations(getState())?.get(conversationId);
    if (!conversation) return;
    // A conversation without a stored mode counts as "always", so it is offered only "wifi" and
    // "off".
    const current = conversation.settings.chatcamAutoplayMode || 'always';
    // Gives false for the mode already in use. With "wifi" as the current mode, the list becomes
    // the "always" entry, false and the "off" entry.
    const offer = (mode: AutoplayMode, label: string) =>
      mode !== current && {
        label,
        onPress: () => dispatch(changeChatcamAutoplayMode({ conversationId, chatcamAutoplayMode: mode })),
        isDestructive: mode === 'off',
      };
    showOptions(
      [offer('always', commonLabels.always), offer('wifi', commonLabels.wifiOnly), offer('off', commonLabels.off)],
      commonSentences.chatcamAutoplay,
    );
  };
}

/** Time for the service to process the unfollowing first, in milliseconds. */
const UNFOLLOWING_TIME = TIME_SEC;

/**
 * Both steps are called right after the operation is started, not when it has finished. For a
 * followed contact, onDelete runs even before the removal is dispatched.
 */
interface ContactSteps {
  onDelete?(userId: string): void;
  onBlock?(userId: string): void;
}

export function showChatContactOptions(userId: string, { onDelete, onBlock }: ContactSteps = {}): Opener {
  return (dispatch, getState) => {
    const state = getState();
    // Users get no menu for themselves.
    if (userId === selectUserId(state)) return;
    const contacts = selectContacts(state);
    // Fixed when the menu opens, so the label of the first entry and what remove does always
    // agree.
    const isFollowed = Boolean(contacts?.get(userId)?.following);

    function remove() {
      const removeContact = () => void dispatch(removeChatContacts({ ids: [userId] }));
      if (isFollowed) {
        void dispatch(setFollow(userId, false));
        // The delay runs from the start of the unfollowing and doesn't depend on its result. Other
        // contacts are removed without a delay.
        setTimeout(removeContact, UNFOLLOWING_TIME);
      } else {
        removeContact();
      }
      onDelete?.(userId);
    }
    function block() {
      void dispatch(blockUsers([userId]));
      onBlock?.(userId);
    }

    showOptions(
      [
        { label: isFollowed ? commonLabels.deleteAndUnfollow : commonLabels.delete, onPress: remove },
        { label: commonLabels.block, onPress: block, isDestructive: true },
      ],
      toInlineText(getPhoneBookName(userId, contacts, selectPhoneBook(state))) ?? undefined,
    );
  };
}
