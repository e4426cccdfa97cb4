import { omit, pick } from 'es-toolkit';
import { alert } from 'platform/dialogs';
import * as actions from 'zelto-app-base/chat/actions';
import { changeConversationListEditing, changeIncognitoListEditing } from 'zelto-app-base/chat/list/state';
import { readConversation, readMessage } from 'zelto-app-base/chat/messages/model/reading';
import { selectMessages } from 'zelto-app-base/chat/messages/selectors';
import { settleArrived } from 'zelto-app-base/chat/sending/delivery';
import { resumeUnsentMessages } from 'zelto-app-base/chat/sending/operations';
import {
  CONVERSATION_STATUS_DELETED,
  CONVERSATION_TYPE_GROUPS,
  CONVERSATION_TYPE_MENTION,
  CONVERSATION_TYPE_PM,
} from 'zelto-app-base/model/domain';
import type { ChatMessageWire, ConversationInfo, ConversationWire } from 'zelto-app-base/model/records';
import * as service from 'zelto-app-base/service-client/chat';
import { inTurn } from 'zelto-app-base/service-client/inTurn';
import { inAccount, inSession, type Session } from 'zelto-app-base/session/inSession';
import type { Operation, RootState, StoreAction, ThunkAction } from 'zelto-app-base/store/types';
import { alertStrings } from 'zelto-app-base/strings/app';
import { commonLabels } from 'zelto-app-base/strings/common';
import { changeTutorialState, TUT_STRANGER_CHAT_WARNING } from 'zelto-app-base/tutorials/state';
import { getConversationInfos } from './infos';
import { isInAcceptedList, isRequested } from './model/predicates';
import { selectConversations } from './selectors';
import { clearConversationTrackings } from './trackings/state';

const nothing = () => undefined;

const toListed = (conversation: ConversationWire): ConversationWire => ({ ...conversation, _ready: true });

/** The message that mentions the user, with its newest reply. */
function withNewestReply(message: ChatMessageWire, { lastMessage, unseenCount }: ConversationWire): ChatMessageWire {
  // the unseen count may include the message itself
  const { messageCount = unseenCount ?? 0 } = message.thread ?? {};
  if (lastMessage && lastMessage.id !== message.id) {
    const thread = { unseenCount, messageCount: Math.max(messageCount, 1), messages: [lastMessage] };
    return { ...message, thread };
  }
  return unseenCount ? { ...message, thread: { unseenCount, messageCount } } : message;
}

const lastMessagesOf = (conversations: ConversationWire[]) => conversations.flatMap(({ lastMessage }) => lastMessage ?? []);

const getMentionConversationList: Operation = inAccount(async ({ token, dispatch, load }) => {
  await load(service.getConversationList(token, ['mention']), (list) => {
    const mentions = (list?.conversations ?? [])
      .map(readConversation)
      .flatMap(({ originalMessage, ...conversation }) =>
        originalMessage ? [{ conversation, message: withNewestReply(originalMessage, conversation) }] : [],
      );
    if (!mentions.length) return;
    const conversations = mentions.map(({ conversation }) => omit(conversation, ['lastMessage']));
    dispatch(actions.updateConversations(conversations, [CONVERSATION_TYPE_MENTION]));
    dispatch(actions.addMessages({ messages: mentions.map(({ message }) => message) }));
    dispatch(settleArrived(lastMessagesOf(mentions.map(({ conversation }) => conversation))));
  });
});

/** Loads the private and group conversations, then the mentions. Returns whether the conversations were loaded. */
export function getConversationList(): Operation<boolean> {
  return inAccount(async ({ token, dispatch, update, load }) => {
    void dispatch(resumeUnsentMessages());
    const keep = (list?: { conversations?: ConversationWire[] }) => {
      const conversations = (list?.conversations ?? []).map(readConversation).map(toListed);
      update(actions.updateConversations(conversations, [CONVERSATION_TYPE_PM, CONVERSATION_TYPE_GROUPS]));
      dispatch(settleArrived(lastMessagesOf(conversations)));
    };
    const list = await load(service.getConversationList(token), keep).catch(nothing);
    if (!list) keep();
    const mentions = dispatch(getMentionConversationList);
    if (list) await mentions;
    return Boolean(list);
  });
}

/** Runs when the app starts and when the user returns after a long time. */
export function refreshConversations(): Operation<boolean> {
  return (dispatch) => {
    dispatch(clearConversationTrackings());
    return dispatch(getConversationList());
  };
}

/** Applies a change at once and undoes it if the service refuses. */
const change = (action: StoreAction, send: (session: Session) => Promise<unknown>): Operation =>
  inSession(async (session) => {
    const show = () => session.dispatch(action);
    await session.change(show, () => send(session), getConversationList());
  });

const find = (state: RootState, isMeant: (conversation: ConversationInfo) => boolean): string[] =>
  [...(selectConversations(state)?.values() ?? [])].filter(isMeant).map(({ id }) => id);

function accept(ids: string[]): Operation {
  return change(actions.acceptConversations({ conversationIds: ids }), ({ token }) =>
    service.acceptConversations(token, { ids }),
  );
}

/** Accepts a chat with someone who wrote to the user first. */
export function acceptConversation(conversationId: string): Operation {
  return async (dispatch) => {
    // an empty list would accept all conversations
    if (conversationId) await dispatch(accept([conversationId]));
  };
}

/** Moves the conversation to the list of ignored ones. */
export function ignoreConversation(conversationId: string): Operation {
  const ids = [conversationId];
  return change(actions.ignoreConversations({ conversationIds: ids }), ({ token }) =>
    service.ignoreConversations(token, { ids }),
  );
}

export function acceptAllConversations(): Operation {
  return async (dispatch, getState) => {
    const accepted = dispatch(accept(find(getState(), isRequested)));
    dispatch(changeIncognitoListEditing(false));
    await accepted;
  };
}

/** Deletes conversations for this user only. A new message starts them again, without the old ones. */
export function deleteConversations(ids: string[]): Operation {
  return change(actions.deleteConversations(ids), async ({ token, getState, update }) => {
    await service.deleteConversations(token, ids);
    // a mention thread belongs to a message of another conversation, and that conversation keeps it
    const threadIds = ids.filter((id) => !selectMessages(getState()).has(id));
    for (const threadId of threadIds) update(actions.trimMessages({ threadId }));
  });
}

/** Deletes conversations for all members. */
export function dismissConversations(ids: string[]): Operation {
  return change(actions.deleteConversations(ids), ({ token }) => service.dismissConversations(token, ids));
}

/** Asks for confirmation first. */
export function deleteAllAcceptedConversations(): ThunkAction<void> {
  return (dispatch, getState) => {
    const deleteAll = () => {
      void dispatch(deleteConversations(find(getState(), isInAcceptedList)));
      dispatch(changeConversationListEditing(false));
    };
    alert({
      ...alertStrings.deleteAllAcceptedConversations,
      buttons: [
        { text: commonLabels.no, style: 'cancel' },
        { text: commonLabels.deleteAll, onPress: deleteAll },
      ],
    });
  };
}

export function deleteAllRequestedConversations(): Operation {
  return async (dispatch, getState) => {
    const ids = find(getState(), isRequested);
    const deleted = ids.length ? dispatch(deleteConversations(ids)) : undefined;
    // a user who has deleted all requests doesn't need the warning about strangers any more
    if (deleted) dispatch(changeTutorialState(TUT_STRANGER_CHAT_WARNING, true));
    dispatch(changeIncognitoListEditing(false));
    await deleted;
  };
}

interface InfoChanges {
  title?: string;
  avatarMediaCode?: string;
  backgroundMediaCode?: string;
}

/** Shows a new title at once. New pictures get their address from the service. */
export function updateConversationInfo(id: string, changes: InfoChanges): Operation<boolean> {
  return inSession(async ({ token, dispatch, change }) => {
    const { title } = changes;
    const show = () => title && dispatch(actions.updateConversations([{ id, title }]));
    const send = () => inTurn(`chat ${id}`, () => service.updateConversationInfo(token, { id, ...changes }));
    const again: Operation<boolean> = async () => {
      const [conversation] = (await dispatch(getConversationInfos({ ids: [id], onlyKnown: true }))) ?? [];
      // nothing tells whether the service has a new picture
      return Boolean(title) && conversation?.title === title;
    };
    const pictures = await change(show, send, again);
    if (pictures) dispatch(actions.updateConversations([{ id, ...pick(pictures, ['avatarUrl', 'backgroundUrl']) }]));
    return true;
  });
}

/** Loads who has received and seen a message, and the reactions to it. */
export function getMessageInfo(id: string): Operation<true> {
  return inSession(async ({ token, dispatch, load }) => {
    if (!id) return undefined;
    await load(service.getChatMessageInfo(token, { id }), (message) => dispatch(actions.updateMessages([readMessage(message)])));
    return true;
  });
}

/** Called when someone deleted the conversation for all or removed the user from it. */
export function onNotifyConversationDeleted(conversationId: string): ThunkAction<void> {
  return (dispatch) => {
    dispatch(actions.updateConversations([{ id: conversationId, status: CONVERSATION_STATUS_DELETED }]));
  };
}

/** Remembers which topic of the conversation the user opened, or none. */
export const setLastAccessTopicId = (conversationId: string, topicId?: string | null) =>
  actions.changeConversationSettings(conversationId, { lastAccessTopicId: topicId || null });
