import { isBlank } from 'zelto-app-base/model/text';
import type { PagingToken } from 'zelto-app-base/model/records';
import type { StreamMode } from 'zelto-app-base/model/streams';
import { type CodedReply, endpoint, fields, idField, ifSet, wholeBody } from './endpoint';
import { paths } from './paths';
import { KeepaliveRequest } from './request';

/** Access to the video gateway for a publisher or viewer. */
export interface StreamAccess {
  /** Both are required. */
  streamUrl?: string;
  streamAccessToken?: string;
  streamRoom?: string | number;
  streamPin?: string;
  /** Seconds between two calls of `pingStream`. */
  touchInterval?: number;
  noSubscribers?: number;
}

export interface ViewerAccess extends StreamAccess {
  sourceType?: 'videoroom' | 'streaming';
  streamPublisher?: string | number;
  /** JSON as in `StreamWire.metaData`. */
  streamMetaData?: string;
  /** In ISO 8601. */
  streamStartedTime?: string;
}

/** A live stream as described by the service. Unknown fields are kept. */
export interface StreamWire {
  streamerId?: string;
  /** In ISO 8601. */
  startedTime?: string;
  /** JSON with `ratio` (width divided by height) and `orientation` ("portrait" or "landscape"). */
  metaData?: string;
  streamMode?: StreamMode;
  /** How the signed-in user gets access; "unknown" means that they must ask. */
  subscribeMode?: 'anyone' | 'passcode' | 'unknown';
  passcode?: string;
  noSubscribers?: number;
}

interface Entry {
  streamerId: string;
  passcode?: string | null;
}

const streamerField = fields<Entry>('streamerId');

export const prepareStream = endpoint(
  paths.prepareStream,
  fields<{ streamMode?: StreamMode }>('streamMode'),
  wholeBody<CodedReply<StreamAccess>>,
);

interface StreamStart {
  metaData?: string;
  streamMode?: StreamMode;
  /** Who may watch. */
  scopes?: string[];
  whitelist?: string[];
  passcode?: string | null;
}

export const startStream = endpoint(
  paths.startStream,
  ({ metaData, streamMode = 'chatcam', scopes = ['anyone'], whitelist, passcode }: StreamStart) => ({
    metaData,
    streamMode,
    subscribePolicy: { scopes, whitelist: ifSet(whitelist), passcode: ifSet(passcode) },
  }),
  wholeBody<CodedReply<{ streamStartedTime?: string }>>,
);

/** Keeps a published or watched stream alive. */
export const pingStream = endpoint(
  paths.pingStream,
  streamerField,
  wholeBody<CodedReply<{ noSubscribers?: number; latestSubscribers?: string[] }>>,
);
export const updateChatcamMetaData = endpoint(paths.updateChatcamMetaData, fields<{ metaData: string }>('metaData'));

export interface PrivacyChange {
  scopes?: string[];
  addedWhitelist?: string[];
  removedWhitelist?: string[];
  passcode?: string | null;
}

export const updateChatcamPrivacy = endpoint(
  paths.updateChatcamPrivacy,
  fields<PrivacyChange>('scopes', 'addedWhitelist', 'removedWhitelist', 'passcode'),
);
export const endStream = endpoint(paths.endStream, streamerField, wholeBody, KeepaliveRequest);

export const checkStreamPasscode = endpoint(
  paths.checkStreamPasscode,
  fields<Entry>('streamerId', 'passcode'),
  wholeBody<CodedReply<unknown>>,
);

/** Asks the streamer for access. */
export const requestChatcam = endpoint(paths.requestChatcam, ({ streamerId }: Entry) => ({ id: streamerId }));

interface Answers {
  approvedList?: string[];
  deniedList?: string[];
  ignoreList?: string[];
}

export const respondChatcamRequest = endpoint(
  paths.respondChatcamRequest,
  fields<Answers>('approvedList?', 'deniedList?', 'ignoreList?'),
);
// misspelt, but others rely on the names of these two
export const subcribeStream = endpoint(
  paths.subcribeStream,
  ({ streamerId, passcode }: Entry) => ({ streamerId, passcode: isBlank(passcode) ? undefined : passcode }),
  wholeBody<CodedReply<ViewerAccess>>,
);
export const unsubcribeStream = endpoint(paths.unsubcribeStream, streamerField, wholeBody, KeepaliveRequest);

interface StreamQuery {
  /** "chatlist": streams of the chat contacts; "room": streams in the room with this id. */
  scope?: 'chatlist' | 'room';
  id?: string;
  ids?: string[];
}

export const getChatCamList = endpoint(
  paths.getChatCamList,
  fields<StreamQuery>('scope?', 'ids?', 'id?'),
  wholeBody<StreamWire[] | null>,
);
export const getChatcamInfo = endpoint(paths.getChatcamInfo, idField, wholeBody<StreamWire | null>);

interface ViewerQuery {
  id?: string;
  nextToken?: PagingToken;
  size?: number;
}

export const getChatcamViewerList = endpoint(
  paths.getChatcamViewerList,
  ({ id, nextToken, size = 30 }: ViewerQuery) => ({ id: ifSet(id), loadMore: ifSet(nextToken), limit: ifSet(size) }),
  wholeBody<CodedReply<{ members?: string[]; loadMore?: PagingToken }>>,
);
