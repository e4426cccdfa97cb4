import { omit } from 'es-toolkit';
import { alert } from 'platform/dialogs';
import { explained } from 'zelto-app-base/alerts/alerts';
import * as actions from 'zelto-app-base/chat/actions';
import { changeConversationListEditing, changeIncognitoListEditing } from 'zelto-app-base/chat/list/state';
import { beginMessageLoad } from 'zelto-app-base/chat/messages/ownChanges';
import { selectMessages } from 'zelto-app-base/chat/messages/selectors';
import { settleArrived } from 'zelto-app-base/chat/sending/delivery';
import { resumeUnsentMessages } from 'zelto-app-base/chat/sending/operations';
import {
  CONVERSATION_STATUS_DELETED,
  CONVERSATION_TYPE_GROUPS,
  CONVERSATION_TYPE_MENTION,
  CONVERSATION_TYPE_PM,
  type ConversationType,
  TIME_SEC,
} from 'zelto-app-base/model/domain';
import type { ChatMessageWire, ConversationInfo, ConversationWire } from 'zelto-app-base/model/records';
import * as service from 'zelto-app-base/service-client/chat';
import type { OwnChanges } from 'zelto-app-base/service-client/ownChanges';
import { inAccount, inSession, type Session } from 'zelto-app-base/session/inSession';
import { selectToken } from 'zelto-app-base/session/selectors';
import type { GetState, RootState, StoreAction, ThunkAction } from 'zelto-app-base/store/types';
import { alertStrings } from 'zelto-app-base/strings/app';
import { commonLabels } from 'zelto-app-base/strings/common';
import { changeTutorialState, TUT_STRANGER_CHAT_WARNING } from 'zelto-app-base/tutorials/state';
import { isAccepted, isInAcceptedList, isRequested } from './model/predicates';
import { beginLoad, removals, settingChanges } from './ownChanges';
import { selectConversations, selectTopics } from './selectors';
import { clearConversationTrackings } from './trackings/state';

type Operation = ThunkAction<Promise<void>>;

const nothing = () => undefined;

const toListed = (conversation: ConversationWire): ConversationWire => ({ ...conversation, _ready: true });

/** The message that names the user, with the newest reply to it. */
function withNewestReply(message: ChatMessageWire, { lastMessage, unseenCount }: ConversationWire): ChatMessageWire {
  // the message itself may be among the unseen ones
  const { messageCount = unseenCount ?? 0 } = message.thread ?? {};
  if (lastMessage && lastMessage.id !== message.id) {
    const thread = { unseenCount, messageCount: Math.max(messageCount, 1), messages: [lastMessage] };
    return { ...message, thread };
  }
  return unseenCount ? { ...message, thread: { unseenCount, messageCount } } : message;
}

/**
 * To be called before a list is loaded: gives what replaces the held ones by it. Conversations that have begun since then
 * stay, as it can't know them.
 */
function beginList(getState: GetState) {
  const known = selectConversations(getState());
  return (listed: ConversationWire[], types: ConversationType[]): StoreAction => {
    const begun = find(getState(), ({ id, _ready }) => Boolean(_ready) && !known?.get(id)?._ready);
    return actions.updateConversations(listed.length ? [...listed, ...begun.map((id) => ({ id }))] : [], types);
  };
}

const lastMessagesOf = (conversations: ConversationWire[]) => conversations.flatMap(({ lastMessage }) => lastMessage ?? []);

const getMentionConversationList: Operation = inAccount(async ({ token, dispatch, getState, receive }) => {
  const bringUpToDate = beginLoad();
  const toUpdate = beginList(getState);
  const list = await receive(service.getConversationList(token, ['mention']));
  const mentions = bringUpToDate(list?.conversations ?? []).flatMap(({ originalMessage, ...conversation }) =>
    originalMessage ? [{ conversation, message: withNewestReply(originalMessage, conversation) }] : [],
  );
  if (!mentions.length) return;
  const conversations = mentions.map(({ conversation }) => omit(conversation, ['lastMessage']));
  dispatch(toUpdate(conversations, [CONVERSATION_TYPE_MENTION]));
  dispatch(actions.addMessages({ messages: mentions.map(({ message }) => message) }));
  dispatch(settleArrived(lastMessagesOf(mentions.map(({ conversation }) => conversation))));
});

/** The list that was asked for last. */
let latest: { token?: string; time: number; isLoaded: Promise<boolean> } | undefined;

/**
 * Loads the private and group conversations, and then those that name the user. `onDone` hears as soon as the first of
 * them are there, or can't be loaded.
 */
export function getConversationList(onDone?: (isLoaded: boolean) => void): Operation {
  return inAccount(async ({ token, dispatch, getState, update }) => {
    void dispatch(resumeUnsentMessages());
    const bringUpToDate = beginLoad();
    const toUpdate = beginList(getState);
    const listing = service.getConversationList(token).catch(nothing);
    latest = { token, time: Date.now(), isLoaded: listing.then(Boolean) };
    const list = await listing;
    if (!list) latest = undefined;
    const conversations = bringUpToDate(list?.conversations ?? []).map(toListed);
    update(toUpdate(conversations, [CONVERSATION_TYPE_PM, CONVERSATION_TYPE_GROUPS]));
    dispatch(settleArrived(lastMessagesOf(conversations)));
    onDone?.(Boolean(list));
    await dispatch(getMentionConversationList);
  });
}

/** Several parts of the app ask for the list when the user comes back: what one of them has just asked for is enough. */
export function catchUpOnConversations(onDone?: (isLoaded: boolean) => void): Operation {
  return async (dispatch, getState) => {
    const isRecent = latest && latest.token === selectToken(getState()) && Date.now() - latest.time < TIME_SEC;
    if (isRecent) onDone?.(await latest!.isLoaded);
    else await dispatch(getConversationList(onDone));
  };
}

/** At a launch, and after a long absence. */
export function refreshConversations(): Operation {
  return (dispatch) => {
    dispatch(clearConversationTrackings());
    return dispatch(catchUpOnConversations());
  };
}

type Undo = (before: RootState, ids: string[]) => StoreAction[];

/** Changes the conversations here at once, and back again when the service doesn't take it. */
const change = (ids: string[], changes: OwnChanges, action: StoreAction, undo: Undo, send: (session: Session) => Promise<unknown>) =>
  inSession(async (session) => {
    const { dispatch, getState, update } = session;
    const before = getState();
    dispatch(action);
    const answer = send(session);
    try {
      await Promise.all([answer, ...ids.map((id) => changes.follow(id, answer))]);
    } catch (failure) {
      undo(before, ids).forEach(update);
      throw failure;
    }
  });

const findKnown = (state: RootState, ids: string[]): ConversationInfo[] =>
  ids.flatMap((id) => selectConversations(state)?.get(id) ?? []);

const putBack: Undo = (before, ids) => {
  const conversations = findKnown(before, ids);
  const topics = conversations.flatMap(({ topicIds }) => [...topicIds].flatMap((id) => selectTopics(before)?.get(id) ?? []));
  return [actions.putBackConversations(conversations, topics)];
};

const listAsBefore: Undo = (before, ids) =>
  findKnown(before, ids).map(({ id, settings }) =>
    actions.changeConversationSettings(id, { accepted: isAccepted(settings) }),
  );

const find = (state: RootState, isMeant: (conversation: ConversationInfo) => boolean): string[] =>
  [...(selectConversations(state)?.values() ?? [])].filter(isMeant).map(({ id }) => id);

function accept(ids: string[]): Operation {
  return change(ids, settingChanges, actions.acceptConversations({ conversationIds: ids }), listAsBefore, ({ token }) =>
    service.acceptConversations(token, { ids }),
  );
}

/** The user wants to talk to whoever has written to them. */
export function acceptConversation(conversationId: string): Operation {
  return async (dispatch) => {
    // without an id it would be all
    if (conversationId) await dispatch(accept([conversationId]));
  };
}

/** Lists the conversation apart, among those that the user hasn't asked for. */
export function ignoreConversation(conversationId: string): Operation {
  const ids = [conversationId];
  return change(ids, settingChanges, actions.ignoreConversations({ conversationIds: ids }), listAsBefore, ({ token }) =>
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

/** For the user alone. When somebody writes there again, it begins anew. */
export function deleteConversations(ids: string[]): Operation {
  return change(ids, removals, actions.deleteConversations(ids), putBack, async ({ token, getState, update }) => {
    await service.deleteConversations(token, ids);
    // a mention is a message of another conversation, which keeps it
    const threadIds = ids.filter((id) => !selectMessages(getState()).has(id));
    for (const threadId of threadIds) update(actions.trimMessages({ threadId }));
  });
}

/** For all members. */
export function dismissConversations(ids: string[]): Operation {
  return change(ids, removals, actions.deleteConversations(ids), putBack, (session) =>
    explained(session, service.dismissConversations(session.token, ids)),
  );
}

/** Asks first. */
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
    // whoever has deleted them all knows what they are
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

/** The pictures get their addresses from the service, so nothing changes before its answer. */
export function updateConversationInfo(id: string, changes: InfoChanges, onDone?: () => void): Operation {
  return inSession(async (session) => {
    const { token, dispatch } = session;
    const bringUpToDate = beginLoad();
    const pictures = await explained(session, service.updateConversationInfo(token, { id, ...changes }));
    if (!pictures) return;
    const { avatarUrl, backgroundUrl } = pictures;
    dispatch(actions.updateConversations(bringUpToDate([{ id, title: changes.title, avatarUrl, backgroundUrl }])));
    onDone?.();
  });
}

/** Loads who has got and seen a message, and what they think of it. */
export function getMessageInfo(id: string): Operation {
  return inSession(async ({ token, update }) => {
    if (!id) return;
    const bringUpToDate = beginMessageLoad();
    update(actions.updateMessages([bringUpToDate(await service.getChatMessageInfo(token, { id }))]));
  });
}

/** The service tells that somebody has dismissed it, or removed the user from it. */
export function onNotifyConversationDeleted(conversationId: string): ThunkAction<void> {
  return (dispatch) => {
    removals.note(conversationId);
    dispatch(actions.updateConversations([{ id: conversationId, status: CONVERSATION_STATUS_DELETED }]));
  };
}

/** The user opens a conversation, on a topic or without one. */
export const setLastAccessTopicId = (conversationId: string, topicId?: string | null) =>
  actions.changeConversationSettings(conversationId, { lastAccessTopicId: topicId || null });
