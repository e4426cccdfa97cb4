/*
 * Keeps one small record per conversation or topic with the user's last actions in it, both kinds
 * in the same table by id. The reducer turns each tracking action except clearing into a few
 * changed fields, and `track` merges these into the stored record or, if there is none, into the
 * defaults. Clearing returns to the empty table.
 */
import { currentTime } from 'platform/clock';
import { change } from 'zelto-app-base/model/change';
import { lookUp } from 'zelto-app-base/model/lookUp';
import type { StoreAction } from 'zelto-app-base/store/types';

/**
 * The user's last actions in a conversation or topic. If there is no record, selectors return the defaults of
 * `newTracking`.
 */
export interface ConversationTracking {
  /** Id of the conversation or topic. */
  id: string;
  /** Conversations: whether topics are suggested while the user writes. */
  showTopicSuggestions: boolean;
  /** Conversations: the topic that the user last opened. */
  lastAccessTopicId: string | null;
  /** Topics: when the user last sent a message into it; 0 means never. */
  lastSendMessageTime: number;
}

interface MicsState {
  conversationTrackings: Readonly<Record<string, ConversationTracking>>;
}

export const UPDATE_LAST_SEND_MESSAGE_TIME = 'MICS_ACTIONS/UPDATE_LAST_SEND_MESSAGE_TIME';
export const CHANGE_LAST_ACCESS_TOPIC = 'MICS_ACTIONS/CHANGE_LAST_ACCESS_TOPIC';
export const ENABLE_TOPIC_SUGGESTIONS = 'MICS_ACTIONS/ENABLE_TOPIC_SUGGESTIONS';
export const CLEAR_CONVERSATION_TRACKINGS = 'MICS_ACTIONS/CLEAR_CONVERSATION_TRACKINGS';

/**
 * The creators accept a missing id, so callers need no check of their own; `track` ignores such
 * actions.
 */
type Id = string | null | undefined;

export type MicsAction =
  | { type: typeof UPDATE_LAST_SEND_MESSAGE_TIME; topicId: Id }
  | { type: typeof CHANGE_LAST_ACCESS_TOPIC; conversationId: Id; topicId: Id }
  | { type: typeof ENABLE_TOPIC_SUGGESTIONS; conversationId: Id; enabled: boolean }
  | { type: typeof CLEAR_CONVERSATION_TRACKINGS };

export function updateLastSendMessageTime({ topicId }: { topicId?: Id }): MicsAction {
  return { type: UPDATE_LAST_SEND_MESSAGE_TIME, topicId };
}

export function enableTopicSuggestions(conversationId: Id, enabled: boolean): MicsAction {
  return { type: ENABLE_TOPIC_SUGGESTIONS, conversationId, enabled };
}

export function clearConversationTrackings(): MicsAction {
  return { type: CLEAR_CONVERSATION_TRACKINGS };
}

const initialState: MicsState = { conversationTrackings: {} };

const newTracking = (id: string): ConversationTracking => ({
  id,
  showTopicSuggestions: true,
  lastAccessTopicId: null,
  lastSendMessageTime: 0,
});

function track(state: MicsState, id: Id, changes: Partial<ConversationTracking>): MicsState {
  if (!id) return state;
  const stored = lookUp(state.conversationTrackings, id) ?? newTracking(id);
  const tracking = change(stored, changes);
  // `change` returns the stored object itself if no value differs, and the state then stays the
  // same object. For an unknown id, changes equal to the defaults therefore add no record: a
  // `lastAccessTopicId` of `null` for a new conversation leaves the table as it was.
  return tracking === stored ? state : { ...state, conversationTrackings: { ...state.conversationTrackings, [id]: tracking } };
}

export function micsStateReducer(state = initialState, action: StoreAction): MicsState {
  switch (action.type) {
    case UPDATE_LAST_SEND_MESSAGE_TIME:
      return track(state, action.topicId, { lastSendMessageTime: currentTime() });
    case CHANGE_LAST_ACCESS_TOPIC:
      // An empty or missing topic id becomes `null`, the default, so having opened a conversation
      // without a topic is stored in one form only.
      return track(state, action.conversationId, { lastAccessTopicId: action.topicId || null });
    case ENABLE_TOPIC_SUGGESTIONS:
      return track(state, action.conversationId, { showTopicSuggestions: action.enabled });
    case CLEAR_CONVERSATION_TRACKINGS:
      return initialState;
    default:
      return state;
  }
}
