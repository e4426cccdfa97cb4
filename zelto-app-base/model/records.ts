import type { Map, OrderedMap, Set } from 'immutable';
import type { OnlineStatus } from 'zelto-app-base/people/state';
import type {
  ActivityType,
  ConversationRole,
  ConversationSourceType,
  ConversationType,
  MediaProvider,
  MediaType,
  ReactionType,
} from './domain';
import type { ChatQuickAction, MessageStatus, MessageType } from './messages';
import type { ChatCamPrivacyScope } from './streams';

// Records shared by several features. The service leaves out missing values. A type allows null where the service sends
// it or where it has its own meaning. Unknown fields are kept in the store.

/** Token for the next page of a list. Undefined: no page was loaded yet; null: the list is complete. */
export type PagingToken = string | null | undefined;

export type ReactionCounts = Partial<Record<ReactionType, number>>;

/** The signed-in user's own reactions. */
export interface Interact {
  lastReaction?: ReactionType;
  reactions?: ReactionCounts;
}

/** The author of a post, a comment or an activity. */
export interface UserSummary {
  id: string;
  name?: string;
  anonymous?: boolean;
  /** Changes when the user changes their picture. */
  revision?: string | number;
  isFriend?: boolean;
  connect?: boolean;
  following?: boolean;
  onlineStatus?: OnlineStatus;
}

/** A picture, video, link or other item of a post, comment or message. */
export interface Attachment {
  id?: string;
  /** Undefined means image. */
  type?: MediaType;
  provider?: MediaProvider;
  mediaCode?: string;
  url?: string;
  coverUrl?: string;
  /** Width divided by height. */
  ratio?: number;
  width?: number;
  height?: number;
  order?: number;
  /** Duration: `timeMs` is sent by the service, `playableDuration` is used by the players. */
  timeMs?: number;
  playableDuration?: number;
  mimeType?: string;
  sourceType?: string;
  /** Request headers for loading a picture. */
  headers?: Record<string, string>;
  /** For type "feed": the shared post. */
  feedId?: string;
  /** For type "chatcam": the owner of the camera. */
  streamerId?: string;
}

/** The device that a post or a comment was written on. */
export interface DeviceRecord {
  manufacturer?: string;
  os?: string;
  model?: string;
  isTablet?: boolean;
}

export interface FeedTopic {
  id: string;
  name?: string;
  color?: string;
  /** The reactions offered on the topic's posts, in order. */
  reactions?: ReactionType[];
  /** ISO 8601 from the service, milliseconds in the store. */
  lastUsedTime?: string | number;
}

export interface PostActivity {
  id: string;
  owner?: UserSummary;
  type?: ActivityType;
  reactionType?: ReactionType;
  contentId?: string;
  threadId?: string;
  /** Only in data from the service. */
  ageInMs?: number;
  createdTimeMs?: number;
}

/** The first comments of a thread, sent together with the post or comment. */
export interface HighlightReplys {
  comments?: CommentInfo[];
  nextToken?: PagingToken;
  prevToken?: PagingToken;
}

interface Content {
  id: string;
  owner?: UserSummary;
  attachments?: Attachment[];
  reactions?: ReactionCounts;
  interact?: Interact;
  /** Direct replies, and all replies on every level. */
  numberOfReplys?: number;
  totalReplys?: number;
  highlightReplys?: HighlightReplys;
  /** Until when the signed-in user may delete or edit it, in ISO 8601. */
  deletableBefore?: string;
  editableBefore?: string;
  sortValue?: number;
  /** Only in data from the service. */
  ageInMs?: number | null;
  createdTimeMs?: number;
  /** When the user first saw it, in ms; 0 or undefined means never. */
  seen?: number;
  updateTime?: number;
  /** Set if the service has no valid record for this id. */
  error?: boolean;
}

export interface PostInfo extends Content {
  title?: string | null;
  description?: string | null;
  topic?: FeedTopic;
  scope?: string;
  visibility?: string;
  device?: DeviceRecord | string;
  views?: number;
  heat?: number;
  activities?: PostActivity[];
  /** Upload progress in percent while the post is being published. */
  progress?: number;
  publishError?: boolean;
  justPostTime?: number;
  /** Manual changes to the rank of the post by all users, and by the signed-in user. */
  heatCount?: number;
  coldCount?: number;
  interaction?: { heatCount?: number; coldCount?: number };
  /** Set while the post is being deleted. */
  deleteState?: unknown;
  deletingTimeout?: unknown;
}

export interface CommentInfo extends Content {
  message?: string | null;
  /** Id of the post. */
  feed?: string;
  /** Id of the parent comment. Only for replies. */
  father?: string;
  editorChoice?: boolean;
  device?: DeviceRecord;
}

/** Where a conversation was opened from. */
export interface ChatMessageSource {
  type: ConversationSourceType;
  /** Undefined for mentions. */
  id?: string;
}

export interface MessageReceipt {
  id: string;
  createdTimeMs: number;
}

interface MessageFields {
  /** The id assigned by the sending device. */
  cid?: string;
  type?: MessageType;
  status?: MessageStatus;
  ownerId?: string;
  ownerName?: string;
  conversationId?: string;
  conversationType?: ConversationType;
  topicId?: string;
  /** For replies: the message that started the thread. */
  repliedThreadId?: string;
  /** The message that this one replies to. */
  targetMessageId?: string;
  text?: string;
  attachments?: Attachment[];
  /** For system messages: the event and its data. */
  code?: string;
  data?: Record<string, unknown>;
  reactions?: ReactionCounts;
  interact?: Interact;
  lastReactUserId?: string;
  memberSeenCount?: number;
  totalPendingMemberSeen?: number;
  createdTime?: string;
  createdTimeMs?: number;
  expiryTime?: string;
  source?: ChatMessageSource;
  revokedBy?: string;
  /** Upload progress of the files in percent. Kept after the upload has failed. */
  uploadProgress?: number;
  /** For messages that came with replies: the time of the newest reply. */
  _sortTimeMs?: number;
}

/** A message in the store. */
export interface ChatMessage extends MessageFields {
  id: string;
  deliveredUsers?: Map<string, MessageReceipt>;
  seenUsers?: Map<string, MessageReceipt>;
}

type Clearable<Fields> = { [Name in keyof Fields]: Fields[Name] | null };

/** A full or partial message from the service. Missing and undefined fields keep the stored value, null clears it. */
export interface ChatMessageWire extends Clearable<MessageFields> {
  id: string;
  /** Only lists contain new data. Maps come from a stored message that is passed back, and are kept. */
  deliveredUsers?: ReceiptWire[] | ChatMessage['deliveredUsers'] | null;
  seenUsers?: ReceiptWire[] | ChatMessage['seenUsers'] | null;
  /** For messages that started a thread: their newest replies, newest first. */
  thread?: {
    messages?: ChatMessageWire[];
    messageCount?: number;
    unseenCount?: number;
    visibleCount?: number;
    prevToken?: PagingToken;
  } | null;
}

interface ReceiptWire {
  id: string;
  ageInMs?: number;
}

/** One row of a message list. A message can have two rows: one for itself and one with its replies. */
export interface MessageIndexEntry {
  id: string;
  /** "message" is a normal row; "thread" is a message with its replies; "reply" is a row inside a thread. */
  type: 'message' | 'thread' | 'reply';
  /** The list is sorted by this time. */
  time: number;
  /**
   * The local id of a message sent from here, before the service assigned its own. Keeps the row the same on screen.
   */
  sentAs?: string;
}

/** Data about the messages of a conversation, a topic or a reply thread. Has the same id. */
export interface MessageThread {
  id: string;
  /** The rows of the list, newest first. Unchanged rows keep their objects. */
  messageIds: readonly MessageIndexEntry[];
  unseenCount: number;
  /** For reply threads: the number of replies. */
  messageCount: number;
  /** Whether its message mentions the user. The list of mentions shows it with its newest reply. */
  isMention?: boolean;
  latestSeenMessageTime: number;
  lastMessageId?: string;
  /** Time of the oldest message loaded by paging, or of its newest reply; 0 before the first page. */
  _upperTime: number;
  prevToken?: PagingToken;
  /**
   * Time of the latest message or reply on the last loaded first page. No messages are missing between this time and
   * the page token.
   */
  _refreshedTime: number;
  /** How many of the newest replies are shown below their message: 0 is undecided, -1 is all. */
  visibleCount: number;
  following: boolean;
  _startFollowTime: number;
  _sortTimeMs: number;
}

interface TopicFields {
  id: string;
  title?: string;
  color?: string;
  ageInMs?: number;
  modifiedAgeInMs?: number;
}

/** A topic in the store. */
export interface ChatTopic extends TopicFields {
  /** When the user last opened it, in ms; 0 means never. */
  accessTime: number;
}

/** A full or partial topic from the service. */
export interface ChatTopicWire extends TopicFields {
  /** In ISO 8601. */
  accessTime?: string | number | null;
}

export interface ConversationSettings {
  /** 0: not muted; -1: muted until the user unmutes it; otherwise the chosen duration. */
  muteInMs?: number;
  /** End of the mute, calculated on this device. */
  mutedUntil?: number;
  /** False for requested and ignored conversations; undefined counts as true. */
  accepted?: boolean | null;
  /** When the members' live cameras play automatically. */
  chatcamAutoplayMode?: 'always' | 'wifi' | 'off';
  /** The topic that was open when the user last used the conversation. */
  lastAccessTopicId?: string | null;
}

/** An item pinned in a room: a streamer's live camera or a medium. */
export interface ConversationAttachment {
  type: MediaType;
  streamerId?: string;
  mediaCode?: string;
  order?: number;
  subscribeMode?: ChatCamPrivacyScope;
  /** More fields of the stream as JSON. */
  metaData?: string;
  audioEnabled?: boolean;
}

/** Colour of a conversation, and the action of its send button while the text field is empty. */
export interface ChatTheme {
  tintColor?: string;
  action?: ChatQuickAction;
}

interface ConversationFields {
  id: string;
  /** For rooms: whether the signed-in user has joined. */
  attending?: boolean | null;
  title?: string;
  avatarUrl?: string;
  backgroundUrl?: string;
  theme?: ChatTheme;
  /** Total number according to the service. Not all members need to be loaded. */
  noMembers?: number;
  /** The signed-in user's permissions in the conversation, by name. Denied ones are missing. */
  permissions?: Record<string, string>;
  settings?: ConversationSettings;
  /** For rooms: number of active live cameras. */
  noStreams?: number;
  /** Only for rooms. */
  likes?: number;
  /** For rooms: number of members who wait for permissions. */
  noPermissionRequests?: number;
  status?: string;
  /** For rooms: the pinned items, in order. */
  attachments?: ConversationAttachment[];
  /** False only for a new conversation of the user without any message. */
  _ready?: boolean;
}

export interface ConversationMember {
  id: string;
  joinedTime: number;
}

/** The roles of one user in a conversation. Missing means false. */
export type ConversationRoles = Partial<Record<ConversationRole, boolean>>;

export interface ActiveUser {
  id: string;
  timestamp: number;
}

export interface TypingUser extends ActiveUser {
  /** Undefined while the user is typing a text. */
  contentType?: 'media';
}

/** A conversation in the store. */
export interface ConversationInfo extends ConversationFields {
  conversationType: ConversationType;
  members: OrderedMap<string, ConversationMember>;
  topicIds: Set<string>;
  typingUsers: Map<string, TypingUser>;
  activeUsers: Map<string, ActiveUser>;
  /** Keyed by user id. */
  managerMap: Record<string, ConversationRoles>;
  noMembers: number;
  permissions: Record<string, string>;
  settings: ConversationSettings;
  noStreams: number;
  noPermissionRequests: number;
  createdTimeMs: number;
  updateTime: number;
}

export interface ConversationMemberWire {
  id: string;
  /** In ISO 8601. */
  joinedTime?: string;
}

/** A full or partial conversation from the service. */
export interface ConversationWire extends ConversationFields {
  roomType?: ConversationType;
  conversationType?: ConversationType;
  members?: ConversationMemberWire[];
  managers?: Partial<Record<ConversationRole, string[]>>;
  topics?: ChatTopicWire[];
  /** In ISO 8601, or in milliseconds after conversion by a caller. */
  createdTime?: string | number;
  updateTime?: string | number;
  lastMessage?: ChatMessageWire;
  /** For mentions: the message that mentions the user. */
  originalMessage?: ChatMessageWire;
  /** In the answer to an invitation: the topic to open. */
  topicId?: string;
  unseenCount?: number;
}
