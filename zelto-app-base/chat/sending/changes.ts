import { alert } from 'platform/dialogs';
import {
  addMessages,
  appendMessage,
  changeChatThreadFollowing,
  deleteMessages,
  updateMessages,
} from 'zelto-app-base/chat/actions';
import { findCurrentId, selectMessages } from 'zelto-app-base/chat/messages/selectors';
import { deletions, reactions } from 'zelto-app-base/chat/messages/ownChanges';
import { getChatFormId } from 'zelto-app-base/forms/selectors';
import { changeValue } from 'zelto-app-base/forms/state';
import { REACTION_LIKE, type ReactionType } from 'zelto-app-base/model/domain';
import { MESSAGE_STATUS_REVOKE, MESSAGE_STATUS_SEEN } from 'zelto-app-base/model/messages';
import type { ReactionCounts } from 'zelto-app-base/model/records';
import * as service from 'zelto-app-base/service-client/chat';
import { inSession } from 'zelto-app-base/session/inSession';
import { selectToken, selectUserId } from 'zelto-app-base/session/selectors';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { alertStrings } from 'zelto-app-base/strings/app';
import { commonLabels } from 'zelto-app-base/strings/common';
import { readChatForm } from './composing';
import { discardUnsent } from './delivery';
import { forgetUnsent, isLocalMessageId } from './unsent';

// What becomes of messages after they were sent. Each change shows at once and stays, also when the service fails.

type Operation = ThunkAction<Promise<void>>;

const countOne = (counts: ReactionCounts | undefined, type: ReactionType): ReactionCounts => ({
  ...counts,
  [type]: (counts?.[type] ?? 0) + 1,
});

/** Each call adds a reaction. Whoever reacts follows the answers. */
export function reactMessage({ id, reaction = REACTION_LIKE }: { id: string; reaction?: ReactionType }): Operation {
  return inSession(async ({ token, dispatch, getState }) => {
    const message = selectMessages(getState()).get(id);
    if (!message || isLocalMessageId(id)) return;
    const interact = { reactions: countOne(message.interact?.reactions, reaction), lastReaction: reaction };
    dispatch(changeChatThreadFollowing({ threadId: message.repliedThreadId || id }));
    dispatch(updateMessages([{ id, interact, reactions: countOne(message.reactions, reaction), lastReactUserId: selectUserId(getState()) }]));
    await reactions.follow(id, service.reactChatMessage(token, { id, type: reaction }));
  });
}

interface NotifiedReaction {
  id: string;
  userId?: string;
  reaction?: ReactionType;
}

/** Somebody has reacted, maybe the user on another device. */
export function onNotifyReactMessage({ id, userId, reaction = REACTION_LIKE }: NotifiedReaction): ThunkAction<void> {
  return (dispatch, getState) => {
    const state = getState();
    if (!selectToken(state)) return;
    const message = selectMessages(state).get(id);
    if (message) reactions.note(id);
    const { interact, reactions: counts } = message ?? {};
    const isOwn = userId === selectUserId(state);
    const own = isOwn ? { interact: { ...interact, reactions: countOne(interact?.reactions, reaction) } } : {};
    dispatch(updateMessages([{ id, ...own, reactions: countOne(counts, reaction), lastReactUserId: userId }]));
  };
}

/** A message that is still on its way is deleted once it has arrived, and one whose files are still going up never leaves. */
export function revokeMessage(id: string): Operation {
  return inSession(async ({ token, dispatch, getState }) => {
    const isUploading = selectMessages(getState()).get(id)?.uploadProgress !== undefined;
    if (isUploading) {
      dispatch(discardUnsent([id]));
      return;
    }
    dispatch(updateMessages([{ id, status: MESSAGE_STATUS_REVOKE, revokedBy: selectUserId(getState()) }]));
    if (isLocalMessageId(id)) dispatch(forgetUnsent([id]));
    else await deletions.follow(id, service.revokeMessages(token, { ids: [id] }));
  });
}

/** Asks first. */
export function recoverRevokedMessage({ messageId }: { messageId: string }): ThunkAction<void> {
  return (dispatch) => {
    const recover = inSession(async ({ token }) => {
      dispatch(updateMessages([{ id: messageId, status: MESSAGE_STATUS_SEEN }]));
      await deletions.follow(messageId, service.recoverMessages(token, { ids: [messageId] }));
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

/** Unless the user is answering or discussing something else, what they write next goes to the topic too. */
export function addMessageToTopic({ conversationId, messageIds, topicId }: TopicMove): Operation {
  return inSession(async ({ token, dispatch, getState }) => {
    if (!messageIds.length || !topicId) return;
    const { targetMessageId, discussingTopicId } = readChatForm(conversationId, getState);
    const isFree = !targetMessageId && !discussingTopicId;
    if (isFree) dispatch(changeValue(getChatFormId(conversationId), 'discussingTopicId', topicId));
    // they may have been sent while the topic was being chosen
    const ids = messageIds.map((id) => findCurrentId(getState(), id));
    const messages = ids.map((id) => ({ id, conversationId, topicId }));
    dispatch(addMessages({ messages, threadId: topicId }));
    await service.addMessageToTopic(token, { ids, topicId });
  });
}

interface ThreadMove {
  conversationId: string;
  messageId: string;
  threadId: string;
}

/** Makes a message a reply: it leaves all lists and stands among the thread's. */
export function addMessageToThread({ conversationId, messageId, threadId }: ThreadMove): Operation {
  return inSession(async ({ token, dispatch, getState }) => {
    if (!messageId || !threadId) return;
    const message = selectMessages(getState()).get(messageId) ?? { id: messageId };
    dispatch(deleteMessages([messageId]));
    dispatch(appendMessage({ ...message, conversationId, repliedThreadId: threadId }));
    await service.addMessageToThread(token, { ids: [messageId], threadId });
  });
}
