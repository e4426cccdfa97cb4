import type {
  ChatMessageWire,
  ChatTopicWire,
  ConversationMemberWire,
  ConversationSettings,
  ConversationWire,
  PagingToken,
} from 'zelto-app-base/model/records';
import type { ConversationType } from 'zelto-app-base/model/domain';

// Actions handled by both chat slices. Create them with the functions in `chat/actions`.

export const UPDATE_CONVERSATIONS = 'CONVERSATION_ACTION/UPDATE_CONVERSATIONS';
export const DELETE_CONVERSATIONS = 'CONVERSATION_ACTION/DELETE_CONVERSATIONS';
export const ADD_MESSAGES = 'CONVERSATION_ACTION/ADD_MESSAGES';
export const REPLACE_MESSAGE = 'CONVERSATION_ACTION/REPLACE_MESSAGE';
export const APPEND_MESSAGE = 'CONVERSATION_ACTION/APPEND_MESSAGE';
export const TRIM_MESSAGES = 'CONVERSATION_ACTION/TRIM_MESSAGES';
export const ADD_MEMBERS = 'CONVERSATION_ACTION/ADD_MEMBERS';
export const REMOVE_MEMBERS = 'CONVERSATION_ACTION/REMOVE_MEMBERS';
export const DELETE_MESSAGES = 'CONVERSATION_ACTION/DELETE_MESSAGES';
export const UPDATE_MESSAGES = 'CONVERSATION_ACTION/UPDATE_MESSAGES';
export const CHANGE_UNSEEN_COUNT = 'CONVERSATION_ACTION/CHANGE_UNSEEN_COUNT';
export const UPDATE_TOPICS = 'CONVERSATION_ACTION/UPDATE_TOPICS';
export const DELETE_TOPICS = 'CONVERSATION_ACTION/DELETE_TOPICS';
export const CHANGE_IGNORE_ACCEPT_CONVERSATIONS = 'CONVERSATION_ACTION/CHANGE_IGNORE_ACCEPT_CONVERSATIONS';
export const CHANGE_CONVERSATION_SETTINGS = 'CONVERSATION_ACTION/CHANGE_CONVERSATION_SETTINGS';
export const CHANGE_TYPING_STATUS = 'CONVERSATION_ACTION/CHANGE_TYPING_STATUS';
export const CHANGE_CONVERSATION_STATUS = 'CONVERSATION_ACTION/CHANGE_CONVERSATION_STATUS';
export const CHANGE_REPLIES_VISIBLE_COUNT = 'CONVERSATION_ACTION/CHANGE_REPLIES_VISIBLE_COUNT';
export const CHANGE_CHAT_THREAD_FOLLOWING = 'CONVERSATION_ACTION/CHANGE_CHAT_THREAD_FOLLOWING';

/** A page of messages, or single messages for the list of a thread. */
export interface MessagePage {
  messages?: ChatMessageWire[] | null;
  /** The thread that the page belongs to: a conversation, a topic or the message that started a reply thread. */
  threadId?: string | null;
  /** Undefined keeps the thread's current token. */
  prevToken?: PagingToken;
  /** Whether it is the newest page. */
  refresh: boolean;
}

export interface AddedMembers {
  id: string;
  members?: ConversationMemberWire[];
  noMembers?: number | null;
  /** Whether to replace the known members. */
  refresh?: boolean;
}

export interface RemovedMembers {
  id: string;
  memberIds?: string[];
  noMembers?: number | null;
}

export type ConversationAction =
  | {
      type: typeof UPDATE_CONVERSATIONS;
      conversations?: ConversationWire[] | null;
      /**
       * The list is complete for these types: stored conversations of these types that are missing from it are removed.
       */
      refreshTypes?: ConversationType[];
    }
  | { type: typeof DELETE_CONVERSATIONS; conversationIds?: string[] }
  | ({ type: typeof ADD_MESSAGES } & MessagePage)
  | { type: typeof REPLACE_MESSAGE; id?: string; message?: ChatMessageWire }
  | { type: typeof APPEND_MESSAGE; message?: ChatMessageWire }
  | { type: typeof TRIM_MESSAGES; threadId?: string; count?: number }
  | ({ type: typeof ADD_MEMBERS } & AddedMembers)
  | ({ type: typeof REMOVE_MEMBERS } & RemovedMembers)
  | { type: typeof DELETE_MESSAGES; messageIds?: string[] }
  | { type: typeof UPDATE_MESSAGES; messages?: ChatMessageWire[] | null }
  | { type: typeof CHANGE_UNSEEN_COUNT; conversationId?: string; unseenCount?: number | null }
  | { type: typeof UPDATE_TOPICS; conversationId?: string; topics?: ChatTopicWire[] | null }
  | { type: typeof DELETE_TOPICS; conversationId?: string; topicIds?: string[] }
  | { type: typeof CHANGE_IGNORE_ACCEPT_CONVERSATIONS; conversationIds?: string[]; accepted: boolean }
  | { type: typeof CHANGE_CONVERSATION_SETTINGS; conversationId?: string; settings?: ConversationSettings }
  | {
      type: typeof CHANGE_TYPING_STATUS;
      conversationId?: string;
      userId?: string;
      typing: boolean;
      contentType?: 'media';
    }
  | { type: typeof CHANGE_CONVERSATION_STATUS; conversationId?: string; userId?: string; active: boolean }
  | { type: typeof CHANGE_REPLIES_VISIBLE_COUNT; threadId?: string; count: number }
  | { type: typeof CHANGE_CHAT_THREAD_FOLLOWING; threadId?: string; following: boolean; startFollowTime?: number };
