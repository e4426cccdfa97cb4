import type { ConversationRole, ConversationType, MediaType, ReactionType, UserPermission } from 'zelto-app-base/model/domain';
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

// The service's data. Counts are computed for each request. Times are in ms since the epoch.

export interface User {
  id: string;
  /** Missing until the user has set it. */
  name?: string;
  /** Missing for guests. */
  phoneNumber?: string;
  sex?: 'male' | 'female';
  interests: string[];
  dateOfBirth?: string;
  avatarCode?: string;
  /** Incremented with every new avatar, so that its URL changes. */
  revision: number;
  roles: string[];
  /** Permissions that moderators have removed permanently. */
  denied?: ReadonlySet<string>;
  /** Whether moderators have banned the user from all rooms. */
  isShutOutOfRooms?: boolean;
  settings: Settings;
  online: boolean;
  lastOnline: number;
  /** When the user goes offline without further calls. Missing for the users of the sample data, who never change. */
  offlineAfter?: number;
  /** Notifications up to this time don't count as unseen. */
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

/** The relation of one person to another, separate for each direction. */
export interface Relation {
  friend?: boolean;
  follows?: boolean;
  blocks?: boolean;
  suggestionIgnored?: boolean;
  chatContactRemoved?: boolean;
  /** Whether they have asked to watch the other person's stream, and got no answer yet. */
  asksToWatch?: boolean;
}

export interface Reaction {
  counts: ReactionCounts;
  /** The last chosen reaction, except sharing. */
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
  /** People who have hidden it. */
  hiddenFor: Set<string>;
  /** Removed content is kept, so that paging can continue from it. */
  removed?: boolean;
}

export interface Post extends Content {
  title?: string;
  description?: string;
  topicId?: string;
  roomId?: string;
  views: number;
  /** The sum of manual changes by users. */
  heat: number;
}

export interface Comment extends Content {
  postId: string;
  /** The parent comment of a reply. */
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
  /** 0: not muted; -1: muted until it is switched off. */
  muteInMs: number;
  muteTime?: number;
  /** The member has deleted all messages up to this time for themselves. */
  deletedTime?: number;
  /** When the member has deleted each mention, by message id. */
  deletedMentions?: Map<string, number>;
}

/** A request to the managers of a room for permissions. */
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
  /** Permissions removed by managers, by user id. Kept when users leave. */
  bans: Map<string, Set<string>>;
  /** Users whom moderators have permanently banned from this room. */
  shutOut?: ReadonlySet<string>;
  /** Requests that haven't been answered. */
  requests: PermissionRequest[];
  /** Pinned items. */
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
  /** The id that the sender's device has given it. */
  cid?: string;
  conversationId: string;
  type: 'user' | 'system';
  code?: string;
  data?: Record<string, unknown>;
  ownerId: string;
  text?: string;
  attachments?: Attachment[];
  topicId?: string;
  /** The message to which it replies. */
  repliedThreadId?: string;
  targetMessageId?: string;
  /** The place from which the sender opened the chat. */
  source?: ChatMessageSource;
  /** Unique within a conversation. */
  createdTime: number;
  /** Time of the last reply. */
  repliedTime?: number;
  revokedBy?: string;
  /** People who have deleted it for themselves or never received it. */
  hiddenFor: Set<string>;
  reactions: Reactions;
}

/** A phone's access to the video gateway. */
export interface Pass {
  userId: string;
  /** The passcode that was used. */
  passcode?: string;
  /** Aborting it closes the phone's connection. */
  life: AbortController;
}

/** A user's live stream, which exists from the moment they get access to the gateway. */
export interface Stream {
  streamerId: string;
  mode: StreamMode;
  room: GatewayRoom;
  /** Missing until video is being sent. Other users don't know about the stream before that. */
  startedTime?: number;
  /** The gateway's id of the streamer's video. Missing until somebody watches. */
  publisher?: number;
  /** Describes the video. */
  metaData?: string;
  /** Who can watch, in the client's terms. */
  scopes: Set<string>;
  whitelist: Set<string>;
  passcode?: string;
  /** People whose requests were accepted. */
  approved: Set<string>;
  /** The last sign of life of the streamer's device, and of each viewer's. */
  touchedTime: number;
  viewers: Map<string, number>;
  /** By the path through which each phone reaches the gateway. */
  passes: Map<string, Pass>;
  /** All people who were notified of the stream and must also be notified of its end. */
  informed: Set<string>;
  /** Its post in the feed. */
  postId?: string;
}

/** The name or picture of an account that a reviewer has to check. */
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
  /** By the position of their first byte. */
  chunks: Map<number, Uint8Array>;
  /** Set once the upload is complete. */
  mediaCode?: string;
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
  /** By streamer, since everyone can have only one. */
  streams: Map<string, Stream>;
  media: Map<string, Media>;
  /** By user and file id, since file ids aren't unique. */
  uploads: Map<string, Upload>;
  /** By token, in the order in which reviewers get them. */
  reviews: Map<string, Review>;
}
