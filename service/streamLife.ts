import { MEDIA_TYPE_LIVECAM } from 'zelto-app-base/model/domain';
import { MESSAGE_SYSTEM_PUBLISH_CHAT_CAM } from 'zelto-app-base/model/messages';
import {
  NOTIFICATION_ACTION_STREAM_PUBLISH,
  NOTIFICATION_ACTION_STREAM_UNPUBLISH,
  NOTIFICATION_ACTION_STREAM_UNSUBCRIBE,
  NOTIFICATION_ACTION_SYNC_REQUEST,
  NOTIFICATION_TYPE_CHAT_CAM,
} from 'zelto-app-base/model/notifications';
import type { Attachment } from 'zelto-app-base/model/records';
import type { StreamWire } from 'zelto-app-base/service-client/streams';
import { isRoom } from './chat/access';
import { leaveRoom, ownRoomOf } from './chat/attendance';
import { announce } from './chat/delivery';
import { type Call, type Context, isoTime } from './endpoint';
import { notify } from './notifications';
import { addPost } from './posts';
import type { Data, Pass, Stream } from './records';
import { circle, isBlocked, isConnected, isFollowing, isFriend, knownPeople } from './relations';

/** In seconds. How often the devices of streamers and viewers report that they are still connected. */
export const TOUCH_INTERVAL = 30;

/** After this time without a report, a device counts as disconnected, in ms. */
const SILENCE = 2 * TOUCH_INTERVAL * 1000;

/** How a user can get access to a stream. "unknown" means by asking the streamer. */
export function subscribeModeOf(data: Data, stream: Stream, userId: string): NonNullable<StreamWire['subscribeMode']> {
  const { streamerId, scopes, whitelist, approved } = stream;
  const isAllowed =
    userId === streamerId ||
    approved.has(userId) ||
    scopes.has('anyone') ||
    (scopes.has('friend') && isFriend(data, streamerId, userId)) ||
    (scopes.has('connect') && isConnected(data, streamerId, userId)) ||
    (scopes.has('whitelist') && whitelist.has(userId));
  if (isAllowed) return 'anyone';
  return scopes.has('passcode') ? 'passcode' : 'unknown';
}

export const isPasscode = ({ passcode }: Stream, text?: string) => Boolean(passcode) && text === passcode;

export function mayWatch(data: Data, stream: Stream, { userId, passcode }: Omit<Pass, 'life'>): boolean {
  if (isBlocked(data, userId, stream.streamerId)) return false;
  const subscribeMode = subscribeModeOf(data, stream, userId);
  return subscribeMode === 'anyone' || (subscribeMode === 'passcode' && isPasscode(stream, passcode));
}

const describe = (data: Data, stream: Stream, userId: string) => ({
  streamerId: stream.streamerId,
  streamStartedTime: isoTime(stream.startedTime!),
  subscribeMode: subscribeModeOf(data, stream, userId),
  streamMode: stream.mode,
  metaData: stream.metaData,
});

/** The people who have the streamer as a chat contact, and those in the same rooms. */
function listenersOf(data: Data, { streamerId }: Stream): Set<string> {
  const rooms = [...data.conversations.values()].filter((each) => isRoom(each) && each.members.has(streamerId));
  const roommates = rooms.flatMap(({ members }) => [...members.keys()]);
  const others = roommates.filter((id) => id !== streamerId && !isBlocked(data, id, streamerId));
  return new Set([...circle(data, streamerId), ...others]);
}

/** Notifies these people that somebody is live, and how they can watch. */
export function announceStream({ data, pushes }: Context, stream: Stream): void {
  for (const userId of listenersOf(data, stream)) {
    stream.informed.add(userId);
    pushes.send(userId, NOTIFICATION_ACTION_STREAM_PUBLISH, describe(data, stream, userId));
  }
}

/**
 * For streams with sound: notifies followers, adds a message to the streamer's room, and creates a post if the stream
 * is public.
 */
export function advertiseStream(call: Call, stream: Stream): void {
  const { data, user } = call;
  const { streamerId, startedTime } = stream;
  for (const { id } of knownPeople(data)) {
    if (!isFollowing(data, id, streamerId)) continue;
    const details = describe(data, stream, id);
    const { subscribeMode } = details;
    const occasion = { type: NOTIFICATION_TYPE_CHAT_CAM, streamerId, subscribeMode, streamStartedTime: startedTime };
    notify(call, id, occasion, details);
    stream.informed.add(id);
  }
  const details = { userId: user.id, streamerId, streamMode: stream.mode };
  announce(call, ownRoomOf(data, streamerId), MESSAGE_SYSTEM_PUBLISH_CHAT_CAM, details);
  if (!stream.scopes.has('anyone')) return;
  const camera: Attachment = { type: MEDIA_TYPE_LIVECAM, streamerId };
  stream.postId = addPost(data, { ownerId: streamerId, attachments: [camera] }).id;
}

/** Removes the stream from all rooms to which it was pinned. */
function unpinStream({ data, pushes }: Context, { streamerId }: Stream): void {
  for (const room of data.conversations.values()) {
    const others = room.attachments.filter((item) => item.streamerId !== streamerId);
    if (others.length === room.attachments.length) continue;
    room.attachments = others;
    pushes.send(room.members.keys(), NOTIFICATION_ACTION_SYNC_REQUEST, { type: 'room-attachment', roomId: room.id });
  }
}

/** Removes everything that belongs to a stream, for whatever reason it ended. */
export function endStream(context: Context, stream: Stream): void {
  const { data, pushes, gateway } = context;
  const { streamerId, informed, viewers, postId = '' } = stream;
  data.streams.delete(streamerId);
  unpinStream(context, stream);
  leaveRoom(context, ownRoomOf(data, streamerId), streamerId);
  const post = data.posts.get(postId);
  if (post) post.removed = true;
  pushes.send([...informed, ...viewers.keys()], NOTIFICATION_ACTION_STREAM_UNPUBLISH, { streamerId });
  // if the gateway can't be reached, the room no longer exists
  gateway?.destroyRoom(stream.room).catch(() => undefined);
}

export function removeViewer({ pushes }: Context, { streamerId, viewers }: Stream, userId: string): void {
  if (!viewers.delete(userId)) return;
  pushes.send(streamerId, NOTIFICATION_ACTION_STREAM_UNSUBCRIBE, { streamerId, noSubscribers: viewers.size });
}

/** Called every few seconds. */
export function endSilentStreams(context: Context): void {
  const earliest = Date.now() - SILENCE;
  for (const stream of context.data.streams.values()) {
    if (stream.touchedTime <= earliest) endStream(context, stream);
    else for (const [id, time] of stream.viewers) if (time <= earliest) removeViewer(context, stream, id);
  }
}

export const findPass = ({ streams }: Data, path: string): Pass | undefined =>
  Array.from(streams.values(), ({ passes }) => passes.get(path)).find(Boolean);

/**
 * Disconnects viewers who no longer have access, because they were removed from the list or blocked, or because the
 * passcode has changed.
 */
export function endForbiddenViews(context: Context): void {
  for (const stream of context.data.streams.values()) {
    for (const [path, pass] of stream.passes) {
      if (mayWatch(context.data, stream, pass)) continue;
      stream.passes.delete(path);
      pass.life.abort();
      removeViewer(context, stream, pass.userId);
    }
  }
}
