/*
 * Provides the operations that react to, delete, recover and move messages. Most of them pair a
 * function that changes the store with one that calls the service, and pass both, together with a
 * reload of the affected data, to the session's change or changeAnyway. Local ids need care, as
 * the service doesn't know them: reactions to such messages are ignored, deletions go through
 * takeBackUnsent, and a move to a topic looks up the current ids first. Reactions that arrive as
 * notifications only change the store.
 */
import { alert } from 'platform/dialogs';
import {
  addMessages,
  appendMessage,
  changeChatThreadFollowing,
  deleteMessages,
  updateMessages,
} from 'zelto-app-base/chat/actions';
import { findCurrentId, selectMessages } from 'zelto-app-base/chat/messages/selectors';
import { getMessageInfo } from 'zelto-app-base/chat/conversations/operations';
import { isLocalMessageId } from 'zelto-app-base/chat/messages/model/status';
import { refreshMessages } from 'zelto-app-base/chat/messages/paging';
import { getChatFormId } from 'zelto-app-base/forms/selectors';
import { changeValue } from 'zelto-app-base/forms/state';
import { REACTION_LIKE, type ReactionType } from 'zelto-app-base/model/domain';
import { MESSAGE_STATUS_REVOKE, MESSAGE_STATUS_SEEN } from 'zelto-app-base/model/messages';
import type { ReactionCounts } from 'zelto-app-base/model/records';
import { type Reaction, sendReaction } from 'zelto-app-base/reactions/sending';
import * as service from 'zelto-app-base/service-client/chat';
import { inSession } from 'zelto-app-base/session/inSession';
import { selectToken, selectUserId } from 'zelto-app-base/session/selectors';
import type { Operation, ThunkAction } from 'zelto-app-base/store/types';
import { alertStrings } from 'zelto-app-base/strings/app';
import { commonLabels } from 'zelto-app-base/strings/common';
import { discardUnsent } from './delivery';
import { selectDiscussedTopicId, selectTargetId } from './selectors';
import { takeBackUnsent } from './unsent';

// Changes to sent messages. Each change shows at once and is undone if the service refuses it, except for reactions.

const countOne = (counts: ReactionCounts | undefined, type: ReactionType): ReactionCounts => ({
  ...counts,
  [type]: (counts?.[type] ?? 0) + 1,
});

/**
 * Dispatched by reactMessage as its sending step, instead of calling the service directly.
 */
export const sendMessageReaction = (reaction: Reaction): Operation<unknown> =>
  sendReaction({ ...reaction, kind: 'message' }, service.reactChatMessage);

/** Adds one more reaction with each call. The user then follows the replies to the message. */
export function reactMessage({ id, reaction = REACTION_LIKE }: { id: string; reaction?: ReactionType }): Operation {
  return inSession(async ({ dispatch, getState, changeAnyway }) => {
    const message = selectMessages(getState()).get(id);
    if (!message || isLocalMessageId(id)) return;
    // Both counts are worked out here, outside show, so running show again writes the same totals
    // and doesn't add another reaction. With one LIKE before, it sets 2 each time.
    const interact = { reactions: countOne(message.interact?.reactions, reaction), lastReaction: reaction };
    // For a reply, this is the thread it belongs to; any other message is the root of its own
    // thread.
    dispatch(changeChatThreadFollowing({ threadId: message.repliedThreadId || id }));
    const reactions = countOne(message.reactions, reaction);
    const show = () => dispatch(updateMessages([{ id, interact, reactions, lastReactUserId: selectUserId(getState()) }]));
    await changeAnyway(show, () => dispatch(sendMessageReaction({ id, type: reaction })), getMessageInfo(id));
  });
}

interface NotifiedReaction {
  id: string;
  userId?: string;
  reaction?: ReactionType;
}

/** Someone has reacted, possibly the user on another device. */
export function onNotifyReactMessage({ id, userId, reaction = REACTION_LIKE }: NotifiedReaction): ThunkAction<void> {
  return (dispatch, getState) => {
    const state = getState();
    // A notification that arrives when nobody is signed in is ignored.
    if (!selectToken(state)) return;
    const message = selectMessages(state).get(id);
    const { interact, reactions: counts } = message ?? {};
    const isOwn = userId === selectUserId(state);
    // The total grows with each notification, the user's own count only if the user is the one who
    // reacted. With own LIKE 2 of 2, a LIKE from Thao gives 2 of 3, and one from the user's other
    // device 3 of 3.
    const own = isOwn ? { interact: { ...interact, reactions: countOne(interact?.reactions, reaction) } } : {};
    dispatch(updateMessages([{ id, ...own, reactions: countOne(counts, reaction), lastReactUserId: userId }]));
  };
}

/**
 * Deletes a message. If it is still being sent, deletes it after it was delivered; if its files are still uploading,
 * cancels it.
 */
export function revokeMessage(id: string): Operation {
  return inSession(async ({ token, dispatch, getState, change }) => {
    // Compared with undefined because a progress of 0 also means that files are uploading. This
    // has to come first: such a message is discarded and never marked as deleted.
    if (selectMessages(getState()).get(id)?.uploadProgress !== undefined) {
      dispatch(discardUnsent([id]));
      return;
    }
    const show = () => dispatch(updateMessages([{ id, status: MESSAGE_STATUS_REVOKE, revokedBy: selectUserId(getState()) }]));
    // The service has no message with this id that it could revoke, so the deletion is shown
    // directly and the rest is left to takeBackUnsent.
    if (isLocalMessageId(id)) {
      show();
      dispatch(takeBackUnsent([id]));
    } else {
      await change(show, () => service.revokeMessages(token, { ids: [id] }), getMessageInfo(id));
    }
  });
}

/** Asks for confirmation first. */
export function recoverRevokedMessage({ messageId }: { messageId: string }): ThunkAction<void> {
  return (dispatch) => {
    // Only builds the operation. Nothing changes until the button in the dialog dispatches it, so
    // closing the dialog leaves the message deleted.
    const recover = inSession(async ({ token, change }) => {
      // The status from before the deletion isn't kept, so the message comes back as seen. The
      // null overwrites the user id that revokeMessage stored.
      const show = () => dispatch(updateMessages([{ id: messageId, status: MESSAGE_STATUS_SEEN, revokedBy: null }]));
      const send = () => service.recoverMessages(token, { ids: [messageId] });
      await change(show, send, getMessageInfo(messageId));
    });
    alert({
      ...alertStrings.recoverRevokedMessage,
      buttons: [
        { text: commonLabels.close, style: 'cancel' },
        { text: commonLabels.recover, onPress: () => void dispatch(recover) },
      ],
    });
  };
}

interface TopicMove {
  conversationId: string;
  messageIds: string[];
  topicId: string;
}

/** Also selects the topic for the user's next message, unless they are replying or already writing in a topic. */
export function addMessageToTopic({ conversationId, messageIds, topicId }: TopicMove): Operation {
  return inSession(async ({ token, dispatch, getState, change }) => {
    // Without messages or a topic nothing happens, and the form isn't touched either.
    if (!messageIds.length || !topicId) return;
    // True only if neither selector finds anything for the conversation, so a reply or topic the
    // user has already chosen isn't replaced.
    const isFree = ![selectTargetId, selectDiscussedTopicId].some((select) => select(getState(), conversationId));
    if (isFree) dispatch(changeValue(getChatFormId(conversationId), 'discussingTopicId', topicId));
    // the messages may have been delivered while the topic was being chosen
    const ids = messageIds.map((id) => findCurrentId(getState(), id));
    const messages = ids.map((id) => ({ id, conversationId, topicId }));
    // The topic's id serves as the thread id, which puts the messages in the topic's list.
    const show = () => dispatch(addMessages({ messages, threadId: topicId }));
    const send = () => service.addMessageToTopic(token, { ids, topicId });
    await change(show, send, refreshMessages({ conversationId }));
  });
}

interface ThreadMove {
  conversationId: string;
  messageId: string;
  threadId: string;
}

/** Turns a message into a reply: removes it from all lists and adds it to the thread. */
export function addMessageToThread({ conversationId, messageId, threadId }: ThreadMove): Operation {
  return inSession(async ({ token, dispatch, getState, change }) => {
    if (!messageId || !threadId) return;
    // Read before show deletes it from the store; the copy carries the text and other fields over
    // to the reply. A message that isn't loaded is reduced to its id.
    const message = selectMessages(getState()).get(messageId) ?? { id: messageId };
    const show = () => {
      // Deleting comes first because it takes the message out of the conversation's list. In the
      // opposite order, the new reply would be deleted.
      dispatch(deleteMessages([messageId]));
      dispatch(appendMessage({ ...message, conversationId, repliedThreadId: threadId }));
    };
    const send = () => service.addMessageToThread(token, { ids: [messageId], threadId });
    // The move affects more than one list, so the conversation's messages are loaded again, not
    // just this message.
    await change(show, send, refreshMessages({ conversationId }));
  });
}
