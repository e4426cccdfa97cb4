import { Map, OrderedMap, Set } from 'immutable';
import { toMsFromIso8601 } from 'zelto-app-base/model/dates';
import {
  CHAT_CAM_PRIVACY_CONNECTS,
  CHAT_CAM_PRIVACY_FRIENDS,
  CHAT_CAM_PRIVACY_PASSCODE,
  CHAT_CAM_PRIVACY_PUBLIC,
  CHAT_CAM_PRIVACY_REQUEST,
  CHAT_CAM_PRIVACY_WHITELIST,
  CHAT_CAM_STATUS_NOT_READY,
  CHAT_CAM_STREAM_MODE_CHATCAM,
  CHAT_CAM_TYPE_PUBLISHERS,
  CHAT_CAM_TYPE_SUBCRIBERS,
  type ChatCamPrivacyScope,
  type StreamMode,
  type StreamSource,
  type StreamStatus,
  type StreamType,
} from 'zelto-app-base/model/streams';
import { fromEntries, toEntries } from 'zelto-app-base/model/storedEntries';
import type { StoreAction } from 'zelto-app-base/store/types';
import type { JanusClient, JanusPluginHandle } from './gateway';

/** Why a stream failed. `explainStreamError` describes it for users. */
export interface StreamError {
  message?: string | number;
  /** The response code of the service. */
  code?: number;
  /** Status of a failed request. */
  status?: string | number;
  /** Name of an error thrown by the browser. */
  name?: string;
}

/**
 * The stream of one user. The record owns its connection, timer and media, so only the operations that start and end
 * streams may set them.
 */
export interface StreamInfo {
  streamerId: string;
  /** `CHAT_CAM_TYPE_PUBLISHERS` exactly while this phone uses its camera for the stream, or shows why that failed. */
  streamType: StreamType;
  /** Only for watched streams. */
  sourceType?: StreamSource;
  streamMode: StreamMode;
  /** State of this phone's own connection. */
  status: StreamStatus;
  /** Whether the streamer is live. For other people's streams only the service knows. */
  alive: boolean;
  /** Whether the user's stream shows the front camera. */
  facing: boolean;
  /** Whether sound is sent or received. */
  audioEnable: boolean;
  /** In ISO 8601. */
  startedTime: string | null;
  startedTimeMs: number;
  noSubscribers: number;
  /** The latest viewers. */
  subcriberIdSet: Set<string>;
  streamAccessToken: string | null;
  /** The user's own camera, or the received video after its first frame. */
  stream: MediaStream | null;
  /** Only for the user's own stream. */
  streamPin: string | null;
  streamRoom: string | number | null;
  streamUrl: string | null;
  touchInterval: number;
  janus: JanusClient | null;
  /**
   * The previous connection of a stream that is reconnecting. Closing it too early would turn the last picture black.
   */
  lastJanus: JanusClient | null;
  jsep: RTCSessionDescriptionInit | null;
  handler: JanusPluginHandle | null;
  pingInterval: ReturnType<typeof setInterval> | null;
  /** Identifies the current attempt to stream or to watch. See `beginAttempt`. */
  attempt: symbol | null;
  /** Whether the service counts the user as streamer or viewer, and must be told when the stream ends. */
  isCounted: boolean;
  /** Whether the user joined the streamer's room only to watch. They then leave it when the stream ends. */
  isRoomGuest: boolean;
  /** The streamer whose livecam the user joins with their camera. */
  party: string | null;
  /** Why the last attempt failed. */
  error: StreamError | null;
  /** Width divided by height. */
  ratio: number;
  orientation: 'portrait' | 'landscape';
  /** The passcode that the service accepted from this viewer. */
  passcode: string | null;
  /** "anyone": the user may watch; "passcode": they need the passcode first; "unknown": they have to ask. */
  subscribeMode: ChatCamPrivacyScope;
}

export type StreamChange = Partial<StreamInfo>;

/** Whether the stream comes from this phone's camera, or should. */
export const isCamera = (stream?: StreamInfo): stream is StreamInfo & { streamType: typeof CHAT_CAM_TYPE_PUBLISHERS } =>
  stream?.streamType === CHAT_CAM_TYPE_PUBLISHERS;

/** Who may watch the user's stream. */
export interface ChatCamPrivacy {
  scopes: Set<ChatCamPrivacyScope>;
  passcode: string | null;
  whiteList: Set<string>;
}

/** Someone asks to watch the user's chatcam. */
export interface ChatcamRequest {
  /** "chatcam-request:" followed by the sender's id. */
  id: string;
  senderId: string;
  createdTimeMs: number;
}

/** Someone asks to show their camera in the user's livestream room. */
export interface LivecamPartyRequest {
  /** "merge-livecam-request:" followed by the sender's id. */
  id: string;
  senderId: string;
  createdTimeMs: number;
  roomId: string;
  attachmentId: string;
  attachmentType: 'chatcam';
}

export interface ChatCamState {
  /** Keyed by streamer. */
  streamMap: Map<string, StreamInfo>;
  /** Oldest first. */
  requestList: OrderedMap<string, ChatcamRequest>;
  /** Oldest first. */
  livecamPartyRequestList: OrderedMap<string, LivecamPartyRequest>;
  privacy: ChatCamPrivacy;
}

export const UPDATE_STREAM_INFO = 'CHAT_CAM_ACTION/UPDATE_STREAM_INFO';
export const ADD_STREAMS = 'CHAT_CAM_ACTION/ADD_STREAMS';
export const REMOVE_STREAM = 'CHAT_CAM_ACTION/REMOVE_STREAM';
export const CHANGE_PRIVACY_SCOPE = 'CHAT_CAM_ACTION/CHANGE_PRIVACY_SCOPE';
export const CHANGE_PRIVACY_PASSCODE = 'CHAT_CAM_ACTION/CHANGE_PRIVACY_PASSCODE';
export const ADD_TO_CHATCAM_WHITE_LIST = 'CHAT_CAM_ACTION/ADD_TO_CHATCAM_WHITE_LIST';
export const REMOVE_FROM_CHATCAM_WHITE_LIST = 'CHAT_CAM_ACTION/REMOVE_FROM_CHATCAM_WHITE_LIST';
export const ADD_CHATCAM_REQUEST = 'CHAT_CAM_ACTION/ADD_CHATCAM_REQUEST';
export const ADD_LIVECAM_MERGE_REQUEST = 'CHAT_CAM_ACTION/ADD_LIVECAM_MERGE_REQUEST';
export const REMOVE_CHATCAM_REQUEST = 'CHAT_CAM_ACTION/REMOVE_CHATCAM_REQUEST';
export const REMOVE_LIVECAM_PARTY_REQUEST = 'CHAT_CAM_ACTION/REMOVE_LIVECAM_PARTY_REQUEST';
export const CLEAR_ALL_CHATCAM_REQUESTS = 'CHAT_CAM_ACTION/CLEAR_ALL_CHATCAM_REQUESTS';
export const RESET = 'CHAT_CAM_ACTION/RESET';

export type ChatCamAction =
  | { type: typeof UPDATE_STREAM_INFO; stream?: StreamChange }
  | { type: typeof ADD_STREAMS; streams?: readonly StreamChange[] | null }
  | { type: typeof REMOVE_STREAM; streamerId?: string }
  | { type: typeof CHANGE_PRIVACY_SCOPE; scope?: ChatCamPrivacyScope; enable: boolean }
  | { type: typeof CHANGE_PRIVACY_PASSCODE; passcode: string | null }
  | { type: typeof ADD_TO_CHATCAM_WHITE_LIST; contactIds?: readonly string[]; reset: boolean }
  | { type: typeof REMOVE_FROM_CHATCAM_WHITE_LIST; contactIds?: readonly string[] }
  | { type: typeof ADD_CHATCAM_REQUEST; request?: ChatcamRequest }
  | { type: typeof ADD_LIVECAM_MERGE_REQUEST; request?: LivecamPartyRequest }
  | { type: typeof REMOVE_CHATCAM_REQUEST | typeof REMOVE_LIVECAM_PARTY_REQUEST; id?: string }
  | { type: typeof CLEAR_ALL_CHATCAM_REQUESTS | typeof RESET };

/** Merges the fields into the stream's record. Creates it if needed. */
export function updateChatCamStreamInfo(stream: StreamChange): ChatCamAction {
  return { type: UPDATE_STREAM_INFO, stream };
}

/** Merges what the service says about several streams. Only this phone knows the state of its own camera. */
export function addStreams(streams?: readonly StreamChange[] | null): ChatCamAction {
  return { type: ADD_STREAMS, streams };
}

export function removeChatCamStream({ streamerId }: { streamerId: string }): ChatCamAction {
  return { type: REMOVE_STREAM, streamerId };
}

/** A repeated request moves to the end of the list. */
export function addChatcamRequest(request: ChatcamRequest): ChatCamAction {
  return { type: ADD_CHATCAM_REQUEST, request };
}

export function addLivecamMergeRequest(request: LivecamPartyRequest): ChatCamAction {
  return { type: ADD_LIVECAM_MERGE_REQUEST, request };
}

export function removeChatcamRequest({ id }: { id: string }): ChatCamAction {
  return { type: REMOVE_CHATCAM_REQUEST, id };
}

export function removeLivecamPartyRequest({ id }: { id: string }): ChatCamAction {
  return { type: REMOVE_LIVECAM_PARTY_REQUEST, id };
}

export function clearAllChatcamRequests(): ChatCamAction {
  return { type: CLEAR_ALL_CHATCAM_REQUESTS };
}

/** Removes all streams and requests. */
export function reset(): ChatCamAction {
  return { type: RESET };
}

const initialState: ChatCamState = {
  streamMap: Map(),
  requestList: OrderedMap(),
  livecamPartyRequestList: OrderedMap(),
  privacy: { scopes: Set([CHAT_CAM_PRIVACY_PUBLIC]), passcode: null, whiteList: Set() },
};

const newStream: Omit<StreamInfo, 'streamerId'> = {
  streamType: CHAT_CAM_TYPE_SUBCRIBERS,
  streamMode: CHAT_CAM_STREAM_MODE_CHATCAM,
  status: CHAT_CAM_STATUS_NOT_READY,
  alive: true,
  facing: true,
  audioEnable: true,
  startedTime: null,
  startedTimeMs: 0,
  noSubscribers: 0,
  subcriberIdSet: Set(),
  streamAccessToken: null,
  stream: null,
  streamPin: null,
  streamRoom: null,
  streamUrl: null,
  touchInterval: 0,
  janus: null,
  lastJanus: null,
  jsep: null,
  handler: null,
  pingInterval: null,
  attempt: null,
  isCounted: false,
  isRoomGuest: false,
  party: null,
  error: null,
  ratio: 1,
  orientation: 'portrait',
  passcode: null,
  subscribeMode: CHAT_CAM_PRIVACY_PUBLIC,
};

function mergeStream(known: StreamInfo | undefined, { streamerId, ...changes }: StreamChange): StreamInfo {
  const stream = { ...newStream, ...known, ...changes, streamerId: streamerId! };
  return changes.startedTime ? { ...stream, startedTimeMs: toMsFromIso8601(changes.startedTime)! } : stream;
}

function updateStream(state: ChatCamState, stream: StreamChange = {}): ChatCamState {
  const { streamerId, startedTime } = stream;
  if (!streamerId) return state;
  const known = state.streamMap.get(streamerId);
  const isNextBroadcast = known?.startedTime && startedTime && toMsFromIso8601(startedTime) !== known.startedTimeMs;
  // the passcode belongs to the previous broadcast
  const merged = mergeStream(isNextBroadcast ? { ...known, passcode: null } : known, stream);
  return { ...state, streamMap: state.streamMap.set(streamerId, merged) };
}

function mergeStreams(state: ChatCamState, streams?: readonly StreamChange[] | null): ChatCamState {
  if (!streams?.length) return state;
  const streamMap = state.streamMap.withMutations((merged) => {
    for (const stream of streams) {
      const { streamerId } = stream;
      const known = merged.get(streamerId ?? '');
      if (streamerId && !isCamera(known)) merged.set(streamerId, mergeStream(known, stream));
    }
  });
  return { ...state, streamMap };
}

/** For each scope, the scopes that can't be combined with it. */
const EXCLUDED_SCOPES: Partial<Record<ChatCamPrivacyScope, readonly ChatCamPrivacyScope[]>> = {
  [CHAT_CAM_PRIVACY_PASSCODE]: [
    CHAT_CAM_PRIVACY_PUBLIC,
    CHAT_CAM_PRIVACY_FRIENDS,
    CHAT_CAM_PRIVACY_CONNECTS,
    CHAT_CAM_PRIVACY_REQUEST,
  ],
  [CHAT_CAM_PRIVACY_PUBLIC]: [
    CHAT_CAM_PRIVACY_FRIENDS,
    CHAT_CAM_PRIVACY_CONNECTS,
    CHAT_CAM_PRIVACY_REQUEST,
    CHAT_CAM_PRIVACY_PASSCODE,
    CHAT_CAM_PRIVACY_WHITELIST,
  ],
  [CHAT_CAM_PRIVACY_FRIENDS]: [CHAT_CAM_PRIVACY_PUBLIC, CHAT_CAM_PRIVACY_PASSCODE],
  [CHAT_CAM_PRIVACY_CONNECTS]: [CHAT_CAM_PRIVACY_PUBLIC, CHAT_CAM_PRIVACY_PASSCODE],
  [CHAT_CAM_PRIVACY_REQUEST]: [CHAT_CAM_PRIVACY_PUBLIC, CHAT_CAM_PRIVACY_PASSCODE],
  [CHAT_CAM_PRIVACY_WHITELIST]: [CHAT_CAM_PRIVACY_PUBLIC],
};

function changePrivacy(state: ChatCamState, changes: Partial<ChatCamPrivacy>): ChatCamState {
  return { ...state, privacy: { ...state.privacy, ...changes } };
}

function changeScope(state: ChatCamState, scope: ChatCamPrivacyScope | undefined, enable: boolean): ChatCamState {
  const { scopes } = state.privacy;
  if (!scope || scopes.has(scope) === enable) return state;
  return changePrivacy(state, {
    scopes: enable ? scopes.subtract(EXCLUDED_SCOPES[scope] ?? []).add(scope) : scopes.remove(scope),
  });
}

function addToWhiteList(state: ChatCamState, contactIds: readonly string[] = [], reset: boolean): ChatCamState {
  if (!contactIds.length && !reset) return state;
  return changePrivacy(state, { whiteList: reset ? Set(contactIds) : state.privacy.whiteList.union(contactIds) });
}

function removeFromWhiteList(state: ChatCamState, contactIds: readonly string[] = []): ChatCamState {
  if (!contactIds.length) return state;
  return changePrivacy(state, { whiteList: state.privacy.whiteList.subtract(contactIds) });
}

const append = <Request extends { id: string }>(requests: OrderedMap<string, Request>, request: Request) =>
  requests.remove(request.id).set(request.id, request);

export function chatCamStateReducer(state = initialState, action: StoreAction): ChatCamState {
  const { requestList, livecamPartyRequestList } = state;
  switch (action.type) {
    case UPDATE_STREAM_INFO:
      return updateStream(state, action.stream);
    case ADD_STREAMS:
      return mergeStreams(state, action.streams);
    case REMOVE_STREAM:
      if (!action.streamerId || !state.streamMap.has(action.streamerId)) return state;
      return { ...state, streamMap: state.streamMap.remove(action.streamerId) };
    case CHANGE_PRIVACY_SCOPE:
      return changeScope(state, action.scope, action.enable);
    case CHANGE_PRIVACY_PASSCODE:
      return action.passcode === state.privacy.passcode ? state : changePrivacy(state, { passcode: action.passcode });
    case ADD_TO_CHATCAM_WHITE_LIST:
      return addToWhiteList(state, action.contactIds, action.reset);
    case REMOVE_FROM_CHATCAM_WHITE_LIST:
      return removeFromWhiteList(state, action.contactIds);
    case ADD_CHATCAM_REQUEST:
      return action.request?.id ? { ...state, requestList: append(requestList, action.request) } : state;
    case ADD_LIVECAM_MERGE_REQUEST:
      if (!action.request?.id) return state;
      return { ...state, livecamPartyRequestList: append(livecamPartyRequestList, action.request) };
    case REMOVE_CHATCAM_REQUEST:
      return action.id ? { ...state, requestList: requestList.remove(action.id) } : state;
    case REMOVE_LIVECAM_PARTY_REQUEST:
      return action.id ? { ...state, livecamPartyRequestList: livecamPartyRequestList.remove(action.id) } : state;
    case CLEAR_ALL_CHATCAM_REQUESTS:
      return { ...state, requestList: initialState.requestList };
    case RESET:
      return { ...initialState, privacy: state.privacy };
    default:
      return state;
  }
}

/** Each invited person and each room has a field of its own. */
interface StoredChatCamState {
  scopes?: ChatCamPrivacyScope[];
}

/**
 * The passcode is stored separately, where other apps can't read it. The rooms are those that the user joined only to
 * watch a livecam. If the app is killed, they are left at the next start.
 */
export const toJs = ({ privacy, streamMap }: ChatCamState): StoredChatCamState => ({
  scopes: privacy.scopes.toArray(),
  ...toEntries({
    whiteList: privacy.whiteList.toObject(),
    guestRooms: streamMap
      .filter(({ isRoomGuest }) => isRoomGuest)
      .map(() => true)
      .toObject(),
  }),
});

export function fromJs({ scopes, ...stored }: StoredChatCamState): ChatCamState {
  const { whiteList = {}, guestRooms = {} } = fromEntries(stored);
  const left = Object.keys(guestRooms).map((streamerId) => ({ streamerId, alive: false, isCounted: true, isRoomGuest: true }));
  const state = changePrivacy(mergeStreams(initialState, left), { whiteList: Set(Object.keys(whiteList)) });
  return scopes ? changePrivacy(state, { scopes: Set(scopes) }) : state;
}
