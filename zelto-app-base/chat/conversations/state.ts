/*
 * Reduces chat actions to two immutable maps, one of conversations and one of topics, both keyed
 * by id. A conversation holds only the ids of its topics, so adding or deleting topics has to
 * change both maps together. Lists from the service go through `mergeRecords`; changes to a single
 * conversation go through `changeConversation`, which creates it if needed, so callers that must
 * not create one check first that it exists. `keep` preserves the state object when both maps are
 * unchanged, which lets a change be detected by reference.
 */
import { Map } from 'immutable';
import { currentTime } from 'platform/clock';
import * as types from 'zelto-app-base/chat/model/actionTypes';
import { change } from 'zelto-app-base/model/change';
import { CONVERSATION_STATUS_DELETED } from 'zelto-app-base/model/domain';
import type {
  ChatMessageWire,
  ChatTopic,
  ChatTopicWire,
  ConversationInfo,
  ConversationSettings,
  ConversationWire,
} from 'zelto-app-base/model/records';
import type { StoreAction } from 'zelto-app-base/store/types';
import { addMembers, mergeConversation, mergeSettings, mergeTopic, newConversation, replaceMembers } from './model/merge';

/** All conversation data except messages. */
export interface ConversationState {
  conversations: Map<string, ConversationInfo>;
  /** The topics of all conversations. */
  topics: Map<string, ChatTopic>;
}

const initialState: ConversationState = { conversations: Map(), topics: Map() };

/** Returns the same state if neither map changed. */
function keep(state: ConversationState, changes: Partial<ConversationState>): ConversationState {
  const { conversations, topics } = { ...state, ...changes };
  return conversations === state.conversations && topics === state.topics ? state : { ...state, ...changes };
}

/** Changes a conversation. Creates it first if it is unknown. */
function changeConversation(
  state: ConversationState,
  id: string | null | undefined,
  changeFields: (conversation: ConversationInfo) => Partial<ConversationInfo>,
): ConversationState {
  if (!id) return state;
  // A status can arrive before the conversation is loaded, so an unknown id starts from
  // `newConversation`. The map returns itself when the same object is set again, which lets `keep`
  // see that nothing changed.
  const conversation = state.conversations.get(id) ?? newConversation(id);
  const conversations = state.conversations.set(id, change(conversation, changeFields(conversation)));
  return keep(state, { conversations });
}

/**
 * Looks up each topic in the map being built, so two records with the same id in one list are
 * merged one after the other. If nothing changes, `withMutations` returns the map it was called
 * on.
 */
function mergeTopics(topics: ConversationState['topics'], records: readonly ChatTopicWire[]) {
  return topics.withMutations((merged) => {
    for (const record of records) merged.set(record.id, mergeTopic(merged.get(record.id), record));
  });
}

function mergeRecords(
  state: ConversationState,
  records: readonly ConversationWire[],
  refreshTypes: readonly string[] = [],
): ConversationState {
  // An empty list must not reach the stale check: with refresh types given, no id would be listed
  // and ready conversations of those types would be deleted.
  if (!records.length) return state;
  const listed = new Set(records.map(({ id }) => id));
  // a conversation that has ended stays, because its chat may be open and says so
  const isStale = ({ id, conversationType, _ready, status }: ConversationInfo) =>
    _ready && refreshTypes.includes(conversationType) && !listed.has(id) && status !== CONVERSATION_STATUS_DELETED;
  // With `refreshTypes` `['solo', 'group']` and only a listed, a ready solo conversation b is
  // deleted, while a room or a conversation whose `_ready` is false stays. The default of no types
  // deletes nothing.
  const conversations = state.conversations.withMutations((merged) => {
    merged.deleteAll(state.conversations.filter(isStale).keys());
    for (const record of records) {
      merged.set(record.id, mergeConversation(merged.get(record.id) ?? newConversation(record.id), record));
    }
  });
  const topics = mergeTopics(
    state.topics,
    records.flatMap((record) => record.topics ?? []),
  );
  return keep(state, { conversations, topics });
}

function deleteConversations(state: ConversationState, ids: readonly string[]): ConversationState {
  // Collected before the conversations are deleted, since afterwards nothing tells which topics
  // belonged to them. An unknown id adds no topics.
  const topicIds = ids.flatMap((id) => [...(state.conversations.get(id)?.topicIds ?? [])]);
  return keep(state, {
    conversations: state.conversations.deleteAll(ids),
    topics: state.topics.deleteAll(topicIds),
  });
}

/**
 * Stores the topics first and then adds their ids to the conversation's set, where an id already
 * present stays single. Without a conversation id the second step returns the state as it is, so
 * only the topics change.
 */
function updateTopics(state: ConversationState, id: string | undefined, records: readonly ChatTopicWire[]): ConversationState {
  const merged = keep(state, { topics: mergeTopics(state.topics, records) });
  return changeConversation(merged, id, ({ topicIds }) => ({ topicIds: topicIds.union(records.map(({ id }) => id)) }));
}

function deleteTopics(state: ConversationState, id: string | undefined, topicIds: readonly string[]): ConversationState {
  const remaining = keep(state, { topics: state.topics.deleteAll(topicIds) });
  // `changeConversation` would create an unknown conversation, and a deletion must not do that.
  // The topics themselves are deleted either way.
  const isKnown = id !== undefined && state.conversations.has(id);
  return isKnown
    ? changeConversation(remaining, id, (conversation) => ({ topicIds: conversation.topicIds.subtract(topicIds) }))
    : remaining;
}

function changeSettings(state: ConversationState, id: string | undefined, changes: ConversationSettings): ConversationState {
  return changeConversation(state, id, ({ settings }) => ({ settings: mergeSettings(settings, changes) }));
}

/** Without ids, accepts all conversations. */
function accept(state: ConversationState, ids: readonly string[] = [], accepted: boolean): ConversationState {
  // Only accepting treats an empty list as all conversations; ignoring with an empty list changes
  // nothing.
  const listed = ids.length || !accepted ? ids : [...state.conversations.keys()];
  return listed.reduce((changed, id) => changeSettings(changed, id, { accepted }), state);
}

/** Marks a user as active, or removes the mark. */
function markUser<Mark extends { id: string }>(marks: Map<string, Mark>, isBusy: boolean, mark: Mark) {
  // A new mark replaces the user's old one, so its timestamp is that of the latest report.
  return isBusy ? marks.set(mark.id, mark) : marks.delete(mark.id);
}

/**
 * Also takes the removed members off the active and typing lists, so that no mark outlives the
 * membership. A count from the service wins, even 0; otherwise each given id lowers the count,
 * member or not, but never below 0: a count of 8 with two ids gives 6.
 */
function removeMembers(state: ConversationState, { id, memberIds = [], noMembers }: types.RemovedMembers) {
  if (!memberIds.length || !state.conversations.has(id)) return state;
  return changeConversation(state, id, (conversation) => ({
    members: conversation.members.deleteAll(memberIds),
    activeUsers: conversation.activeUsers.deleteAll(memberIds),
    typingUsers: conversation.typingUsers.deleteAll(memberIds),
    noMembers: noMembers ?? Math.max(0, conversation.noMembers - memberIds.length),
  }));
}

/** A conversation with messages is no longer new. */
function markReady(state: ConversationState, messages: readonly (ChatMessageWire | null | undefined)[]) {
  // Compares with `false` so that an unknown conversation, which yields `undefined`, is left out;
  // otherwise its message would create it.
  const begun = messages.filter((message) => state.conversations.get(message?.conversationId ?? '')?._ready === false);
  return begun.reduce(
    (changed, message) => changeConversation(changed, message?.conversationId, () => ({ _ready: true })),
    state,
  );
}

export function conversationStateReducer(state = initialState, action: StoreAction): ConversationState {
  switch (action.type) {
    case types.UPDATE_CONVERSATIONS:
      return mergeRecords(state, action.conversations ?? [], action.refreshTypes);
    case types.DELETE_CONVERSATIONS:
      return deleteConversations(state, action.conversationIds ?? []);
    case types.UPDATE_TOPICS:
      return action.topics ? updateTopics(state, action.conversationId, action.topics) : state;
    case types.DELETE_TOPICS:
      return deleteTopics(state, action.conversationId, action.topicIds ?? []);
    case types.CHANGE_IGNORE_ACCEPT_CONVERSATIONS:
      return accept(state, action.conversationIds, action.accepted);
    case types.CHANGE_CONVERSATION_SETTINGS:
      return action.settings ? changeSettings(state, action.conversationId, action.settings) : state;
    case types.CHANGE_TYPING_STATUS: {
      const { conversationId, userId, typing, contentType } = action;
      if (!userId) return state;
      return changeConversation(state, conversationId, ({ typingUsers }) => ({
        typingUsers: markUser(typingUsers, typing, { id: userId, timestamp: currentTime(), contentType }),
      }));
    }
    case types.CHANGE_CONVERSATION_STATUS: {
      const { conversationId, userId, active } = action;
      if (!userId) return state;
      return changeConversation(state, conversationId, ({ activeUsers }) => ({
        activeUsers: markUser(activeUsers, active, { id: userId, timestamp: currentTime() }),
      }));
    }
    case types.ADD_MEMBERS: {
      const { id, members: added, noMembers, refresh } = action;
      // An empty list is ignored even with `refresh`, so a refresh cannot empty the member list.
      if (!added?.length) return state;
      return changeConversation(state, id, (conversation) => ({
        members: (refresh ? replaceMembers : addMembers)(conversation.members, added),
        noMembers: noMembers ?? conversation.noMembers,
      }));
    }
    case types.REMOVE_MEMBERS:
      return removeMembers(state, action);
    case types.ADD_MESSAGES:
      return markReady(state, action.messages ?? []);
    case types.APPEND_MESSAGE:
      return markReady(state, [action.message]);
    default:
      return state;
  }
}
