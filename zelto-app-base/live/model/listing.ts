import type { Map } from 'immutable';
import type { StreamInfo } from 'zelto-app-base/live/state';
import { RELATION_ACQUAITANCE, RELATION_FRIEND } from 'zelto-app-base/model/domain';
import {
  CHAT_CAM_STREAM_MODE_CHATCAM,
  CHAT_CAM_STREAM_MODE_LIVECAM,
  CHAT_CAM_TYPE_PUBLISHERS,
} from 'zelto-app-base/model/streams';
import type { Contact } from 'zelto-app-base/people/state';

type Streams = Map<string, StreamInfo>;

/** How long a person has been live, in ms; 0 if they are not, and 1 if the start is unknown. */
export function getLiveTime(stream: StreamInfo | undefined, now: number): number {
  if (!stream?.alive) return 0;
  // the streamer's clock may be ahead
  return stream.startedTimeMs > 0 ? Math.max(1, now - stream.startedTimeMs) : 1;
}

/** An invalid start time counts as unknown. */
const startOf = ({ startedTimeMs }: StreamInfo) => startedTimeMs || 0;

const listNewestFirst = (streams: Streams, isListed: (stream: StreamInfo) => boolean): StreamInfo[] =>
  [...streams.values()].filter((stream) => stream.alive && isListed(stream)).sort((one, other) => startOf(other) - startOf(one));

/** The chatcams of the other members of a conversation, newest first. */
export function listMemberChatcams(streams: Streams, members: { has(id: string): boolean } | undefined, userId: string | null) {
  if (!members) return [];
  return listNewestFirst(
    streams,
    ({ streamerId, streamMode }) =>
      streamMode === CHAT_CAM_STREAM_MODE_CHATCAM && streamerId !== userId && members.has(streamerId),
  );
}

/** The livecams of friends and acquaintances, newest first. */
export function listFriendLivecams(streams: Streams, contacts: Map<string, Contact> | null): StreamInfo[] {
  return listNewestFirst(streams, ({ streamerId, streamMode, streamType }) => {
    if (streamMode !== CHAT_CAM_STREAM_MODE_LIVECAM || streamType === CHAT_CAM_TYPE_PUBLISHERS) return false;
    const relationship = contacts?.get(streamerId)?.relationship;
    return relationship === RELATION_FRIEND || relationship === RELATION_ACQUAITANCE;
  });
}
