import type {
  ConversationRole,
  ConversationType,
  MediaType,
  ReactionType,
  UserPermission,
} from 'zelto-app-base/model/domain';
import type {
  Attachment,
  ChatMessageSource,
  ConversationAttachment,
  DeviceRecord,
  ReactionCounts,
} from 'zelto-app-base/model/records';
import type { StreamMode } from 'zelto-app-base/model/streams';
import type { AccountReview } from 'zelto-app-base/service-client/moderation';
import type { GatewayRoom } from './gateway';

// Everything the service remembers. Counts are worked out when somebody asks; times are milliseconds since the epoch.

export interface User {
  id: string;
  /** Absent until the person has set it. */
  name?: string;
  /** Guests have none. */
  phoneNumber?: string;
  sex?: 'male' | 'female';
  interests: string[];
  dateOfBirth?: string;
  avatarCode?: string;
  /** Goes up with every new avatar, so that its address changes. */
  revision: number;
  roles: string[];
  /** The permissions that moderators have taken away for good. */
  denied?: ReadonlySet<string>;
  /** Moderators let them into no room any more. */
  isShutOutOfRooms?: boolean;
  settings: Settings;
  online: boolean;
  lastOnline: number;
  /** When silence ends the presence. Seeded people have none: they stay as they are. */
  offlineAfter?: number;
  /** Notifications up to this time no longer count as unseen. */
  notificationsSeen: number;
}

export interface Settings {
  exploreConnect: {
    enable: boolean;
    aroundEnable: boolean;
    filters: { sex: string[]; age: { from: number; to: number } };
  };
  chat: { allowStranger: boolean };
}

/** What one person is to another, each direction by itself. */
export interface Relation {
  friend?: boolean;
  follows?: boolean;
  blocks?: boolean;
  suggestionIgnored?: boolean;
  chatContactRemoved?: boolean;
}

export interface Reaction {
  counts: ReactionCounts;
  /** The kind last chosen; a share isn't one. */
  last?: ReactionType;
  time: number;
}

/** By user id. */
export type Reactions = Map<string, Reaction>;

interface Content {
  id: string;
  ownerId: string;
  attachments: Attachment[];
  device?: DeviceRecord;
  createdTime: number;
  reactions: Reactions;
  /** People who no longer want to see it. */
  hiddenFor: Set<string>;
  /** Kept so that paging can go on from it. */
  removed?: boolean;
}

export interface Post extends Content {
  title?: string;
  description?: string;
  topicId?: string;
  roomId?: string;
  views: number;
  /** Steps up and down that people gave it by hand. */
  heat: number;
}

export interface Comment extends Content {
  postId: string;
  /** The comment that it answers. */
  fatherId?: string;
  message: string;
}

export interface FeedTopic {
  id: string;
  ownerId: string;
  name: string;
  color: string;
  reactions: ReactionType[];
  lastUsedTime: number;
}

export interface Notification {
  id: string;
  receiverId: string;
  type: string;
  fromId: string;
  threadId?: string;
  contentId?: string;
  reactionType?: ReactionType;
  reactionsCount?: number;
  alertType?: string;
  shortMessage?: string;
  message?: string;
  streamerId?: string;
  subscribeMode?: string;
  streamStartedTime?: number;
  unread: boolean;
  createdTime: number;
}

export interface Member {
  id: string;
  joinedTime: number;
  /** Everything up to this time has been read. */
  readTime: number;
  accepted: boolean;
  /** 0: not muted; -1: until it is turned on again. */
  muteInMs: number;
  /** When the muting began. */
  muteTime?: number;
  /** The member has deleted everything up to this time, for themselves. */
  deletedTime?: number;
  /** The messages whose mention of the member has been deleted, and when. */
  deletedMentions?: Map<string, number>;
}

/** Somebody asks the managers of a room for permissions. */
export interface PermissionRequest {
  id: string;
  userId: string;
  permissions: UserPermission[];
  askedTime: number;
}

export interface Conversation {
  id: string;
  roomType: ConversationType;
  title?: string;
  avatarCode?: string;
  backgroundCode?: string;
  members: Map<string, Member>;
  managers: Partial<Record<ConversationRole, string[]>>;
  /** What the managers have forbidden, by user id: also for people who have left. */
  bans: Map<string, Set<string>>;
  /** Those whom moderators have banned from this room for good. */
  shutOut?: ReadonlySet<string>;
  /** The open ones. */
  requests: PermissionRequest[];
  /** The pinned items. */
  attachments: ConversationAttachment[];
  createdTime: number;
}

export interface Topic {
  id: string;
  conversationId: string;
  title: string;
  color: string;
  createdTime: number;
  modifiedTime: number;
  /** When each member last opened it. */
  accessTimes: Map<string, number>;
}

export interface Message {
  id: string;
  /** What the sender's device calls it. */
  cid?: string;
  conversationId: string;
  type: 'user' | 'system';
  code?: string;
  data?: Record<string, unknown>;
  ownerId: string;
  text?: string;
  attachments?: Attachment[];
  topicId?: string;
  /** The message whose thread of replies it stands in. */
  repliedThreadId?: string;
  targetMessageId?: string;
  /** Where the sender had opened the chat from. */
  source?: ChatMessageSource;
  /** No two messages of a conversation have the same. */
  createdTime: number;
  /** When it was last replied to. */
  repliedTime?: number;
  revokedBy?: string;
  /** People who have removed it for themselves, or never got it. */
  hiddenFor: Set<string>;
  reactions: Reactions;
}

/** Lets a phone through to the video gateway. */
export interface Pass {
  userId: string;
  /** What they were let in by. */
  passcode?: string;
  /** Its end closes what came through. */
  life: AbortController;
}

/** Somebody's live camera, from the moment they are let into the gateway. */
export interface Stream {
  streamerId: string;
  mode: StreamMode;
  room: GatewayRoom;
  /** Absent until pictures flow: up to then nobody hears of it. */
  startedTime?: number;
  /** Describes the picture. */
  metaData?: string;
  /** Who may watch, in the client's words. */
  scopes: Set<string>;
  whitelist: Set<string>;
  passcode?: string;
  /** People who asked and were let in. */
  approved: Set<string>;
  /** When the streamer's device, and that of each viewer, was last heard of. */
  touchedTime: number;
  viewers: Map<string, number>;
  /** By the path that each phone was told to reach the gateway by. */
  passes: Map<string, Pass>;
  /** Everybody who was told of it, and has to hear of its end. */
  informed: Set<string>;
  /** Where it shows in the feed. */
  postId?: string;
}

/** The name or the picture of an account, for a reviewer to judge. */
export interface Review extends Required<AccountReview> {
  isJudged?: boolean;
}

export interface Media {
  code: string;
  mediaType: MediaType;
  mimeType: string;
  ratio?: number;
  playableDuration?: number;
  coverCode?: string;
  sourceType?: string;
  bytes: Uint8Array;
}

export interface Upload {
  size: number;
  sourceType?: string;
  /** By the place of their first byte. */
  chunks: Map<number, Uint8Array>;
}

export interface Data {
  users: Map<string, User>;
  /** By `relationKey`. */
  relations: Map<string, Relation>;
  posts: Map<string, Post>;
  comments: Map<string, Comment>;
  feedTopics: Map<string, FeedTopic>;
  notifications: Map<string, Notification>;
  conversations: Map<string, Conversation>;
  topics: Map<string, Topic>;
  messages: Map<string, Message>;
  /** By streamer, for nobody has two. */
  streams: Map<string, Stream>;
  media: Map<string, Media>;
  /** By user and file id, since file ids repeat. */
  uploads: Map<string, Upload>;
  /** By token, in the order in which they are handed out. */
  reviews: Map<string, Review>;
}
