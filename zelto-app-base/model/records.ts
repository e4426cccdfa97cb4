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

// Records that several features share. The service leaves out what it has no value for; where null arrives, or means
// something else than a missing field, the type says so. Fields that nobody reads are kept in the store as they came.

/** Leads to the next page of a list. Absent: no page was loaded yet; null: the list is complete. */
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
  /** Changes with the user's picture. */
  revision?: string | number;
  isFriend?: boolean;
  connect?: boolean;
  following?: boolean;
  onlineStatus?: OnlineStatus;
}

/** A media or link item of a post, a comment or a message. */
export interface Attachment {
  id?: string;
  /** An item without a type is an image. */
  type?: MediaType;
  provider?: MediaProvider;
  mediaCode?: string;
  url?: string;
  coverUrl?: string;
  /** Width by height. */
  ratio?: number;
  width?: number;
  height?: number;
  order?: number;
  /** The length of a medium as the service sends it, and as the players read it. */
  timeMs?: number;
  playableDuration?: number;
  mimeType?: string;
  sourceType?: string;
  /** Request headers of a picture. */
  headers?: Record<string, string>;
  /** Type "feed": the shared post. */
  feedId?: string;
  /** Type "chatcam": whose camera it is. */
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
  /** The reactions that the topic's posts offer, in this order. */
  reactions?: ReactionType[];
  /** ISO 8601 as the service sends it, milliseconds in the store. */
  lastUsedTime?: string | number;
}

export interface PostActivity {
  id: string;
  owner?: UserSummary;
  type?: ActivityType;
  reactionType?: ReactionType;
  contentId?: string;
  threadId?: string;
  /** On the wire only. */
  ageInMs?: number;
  createdTimeMs?: number;
}

/** The first comments of a thread, sent along with its post or comment. */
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
  /** Comments directly below, and all below. */
  numberOfReplys?: number;
  totalReplys?: number;
  highlightReplys?: HighlightReplys;
  /** ISO 8601: until when the signed-in user may do so. */
  deletableBefore?: string;
  editableBefore?: string;
  sortValue?: number;
  /** On the wire only. */
  ageInMs?: number | null;
  createdTimeMs?: number;
  /** When the user first saw it; 0 and absent mean never. */
  seen?: number;
  updateTime?: number;
  /** Set when the service had no valid record under this id. */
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
  /** While the post is being published: the share uploaded, 0 to 100. */
  progress?: number;
  publishError?: boolean;
  justPostTime?: number;
  /** Steps up and down that people gave it by hand, and the signed-in user's own among them. */
  heatCount?: number;
  coldCount?: number;
  interaction?: { heatCount?: number; coldCount?: number };
  /** Marks of a removal under way. */
  deleteState?: unknown;
  deletingTimeout?: unknown;
}

export interface CommentInfo extends Content {
  message?: string | null;
  /** The post. */
  feed?: string;
  /** The parent comment; on replies only. */
  father?: string;
  editorChoice?: boolean;
  device?: DeviceRecord;
}

/** Where a conversation was opened from. */
export interface ChatMessageSource {
  type: ConversationSourceType;
  /** Mentions have none of their own. */
  id?: string;
}

export interface MessageReceipt {
  id: string;
  createdTimeMs: number;
}

interface MessageFields {
  /** The id that the sending device gave the message. */
  cid?: string;
  type?: MessageType;
  status?: MessageStatus;
  ownerId?: string;
  ownerName?: string;
  conversationId?: string;
  conversationType?: ConversationType;
  topicId?: string;
  /** On replies: the message that opened their thread. */
  repliedThreadId?: string;
  /** The message that it answers. */
  targetMessageId?: string;
  text?: string;
  attachments?: Attachment[];
  /** System messages: the event and its details. */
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
  /** While its media are uploaded, and after that has failed: the share uploaded, 0 to 100. */
  uploadProgress?: number;
  /** On messages that came with replies: when the newest of them was written. */
  _sortTimeMs?: number;
}

/** A message as the store keeps it. */
export interface ChatMessage extends MessageFields {
  id: string;
  deliveredUsers?: Map<string, MessageReceipt>;
  seenUsers?: Map<string, MessageReceipt>;
}

type Clearable<Fields> = { [Name in keyof Fields]: Fields[Name] | null };

/**
 * A message as the service sends it, or any part of one: a field that is left out or undefined keeps what is stored, null
 * clears it.
 */
export interface ChatMessageWire extends Clearable<MessageFields> {
  id: string;
  /** Only lists tell something new: a stored message that is passed back keeps its receipts, or brings them along. */
  deliveredUsers?: ReceiptWire[] | ChatMessage['deliveredUsers'] | null;
  seenUsers?: ReceiptWire[] | ChatMessage['seenUsers'] | null;
  /** On root messages: their newest replies, newest first. */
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

/** One row of a list of messages. A message may have a row of its own and, further down, one with its replies. */
export interface MessageIndexEntry {
  id: string;
  /** "message" stands in the history; "thread" is a message with its replies; "reply" is a row within those. */
  type: 'message' | 'thread' | 'reply';
  /** By which the list is sorted. */
  time: number;
  /** What a message that was sent from here was called before the service named it. To the eye its row is the same one. */
  sentAs?: string;
}

/** What the device knows of a conversation, a topic or the replies to a message, under the id of that. */
export interface MessageThread {
  id: string;
  /** The rows of its list, newest first. A row that stays where it is keeps its object. */
  messageIds: readonly MessageIndexEntry[];
  unseenCount: number;
  /** Reply threads: how many replies there are. */
  messageCount: number;
  latestSeenMessageTime: number;
  lastMessageId?: string;
  /** When the oldest message was written that paging has loaded; 0 while none is. */
  _upperTime: number;
  prevToken?: PagingToken;
  /** When the last was said that the latest newest page told of. From there to where the token leads nothing is missing. */
  _refreshedTime: number;
  /** How many of the newest replies show below their message: 0 is undecided, -1 all. */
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

/** A topic as the store keeps it. */
export interface ChatTopic extends TopicFields {
  /** When the user last opened it; 0 means never. */
  accessTime: number;
}

/** A topic as the service sends it, or any part of one. */
export interface ChatTopicWire extends TopicFields {
  /** ISO 8601. */
  accessTime?: string | number | null;
}

export interface ConversationSettings {
  /** 0: not muted; -1: muted until turned on again; else how long the user asked for. */
  muteInMs?: number;
  /** When that ends, as the device has worked it out. */
  mutedUntil?: number;
  /** False for requested and ignored conversations; a missing value counts as true. */
  accepted?: boolean | null;
  /** When the live cameras of the members play by themselves. */
  chatcamAutoplayMode?: 'always' | 'wifi' | 'off';
  /** The topic that the user last opened the conversation with. */
  lastAccessTopicId?: string | null;
}

/** What is pinned in a room: the live camera of a streamer, or a medium. */
export interface ConversationAttachment {
  type: MediaType;
  streamerId?: string;
  mediaCode?: string;
  order?: number;
  subscribeMode?: ChatCamPrivacyScope;
  /** JSON of further fields of the stream. */
  metaData?: string;
  audioEnabled?: boolean;
}

/** The looks of a conversation, and what its send button does while nothing is written. */
export interface ChatTheme {
  tintColor?: string;
  action?: ChatQuickAction;
}

interface ConversationFields {
  id: string;
  /** Rooms: whether the signed-in user has joined. */
  attending?: boolean | null;
  title?: string;
  avatarUrl?: string;
  backgroundUrl?: string;
  theme?: ChatTheme;
  /** As the service counts them; not all need be loaded. */
  noMembers?: number;
  /** The signed-in user's permissions here, by name; those not granted are left out. */
  permissions?: Record<string, string>;
  settings?: ConversationSettings;
  /** Rooms: how many live cameras run in it. */
  noStreams?: number;
  /** Rooms. */
  likes?: number;
  /** Rooms: how many members wait for permissions. */
  noPermissionRequests?: number;
  status?: string;
  /** Rooms: what is pinned, in its order. */
  attachments?: ConversationAttachment[];
  /** False only while a conversation that the user has just created has had no message. */
  _ready?: boolean;
}

export interface ConversationMember {
  id: string;
  joinedTime: number;
}

/** What one user is in a conversation: true, or left out. */
export type ConversationRoles = Partial<Record<ConversationRole, boolean>>;

export interface ActiveUser {
  id: string;
  timestamp: number;
}

export interface TypingUser extends ActiveUser {
  /** Absent while it is text. */
  contentType?: 'media';
}

/** A conversation as the store keeps it. */
export interface ConversationInfo extends ConversationFields {
  conversationType: ConversationType;
  members: OrderedMap<string, ConversationMember>;
  topicIds: Set<string>;
  typingUsers: Map<string, TypingUser>;
  activeUsers: Map<string, ActiveUser>;
  /** By user id. */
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
  /** ISO 8601. */
  joinedTime?: string;
}

/** A conversation as the service sends it, or any part of one. */
export interface ConversationWire extends ConversationFields {
  roomType?: ConversationType;
  conversationType?: ConversationType;
  members?: ConversationMemberWire[];
  managers?: Partial<Record<ConversationRole, string[]>>;
  topics?: ChatTopicWire[];
  /** ISO 8601, or milliseconds once a caller has converted them. */
  createdTime?: string | number;
  updateTime?: string | number;
  lastMessage?: ChatMessageWire;
  /** The mention list: the message that mentions the user. */
  originalMessage?: ChatMessageWire;
  /** An answer to an invitation: the topic to open. */
  topicId?: string;
  unseenCount?: number;
}
