/*
 * Answers the calls with which people broadcast and watch live streams. Each stream is kept in
 * `data.streams` under its streamer's id: preparing creates it with a room at the gateway, and
 * starting sets its policy and `startedTime`, which makes it visible to lookups. A viewer is
 * checked against the policy, waits until the gateway lists a publisher, and is then counted and
 * given a pass of their own. Pings renew the times of the streamer and the viewers. Ending
 * streams, judging access and announcing are left to `streamLife`.
 */
import { randomUUID } from 'node:crypto';
import { setTimeout as wait } from 'node:timers/promises';
import {
  NOTIFICATION_ACTION_STREAM_REQUEST,
  NOTIFICATION_ACTION_STREAM_RESPOND_APPROVE,
  NOTIFICATION_ACTION_STREAM_SUBCRIBE,
  NOTIFICATION_ACTION_STREAM_UPDATE_META_DATA,
} from 'zelto-app-base/model/notifications';
import type { StreamMode } from 'zelto-app-base/model/streams';
import type { StreamAccess, StreamWire, ViewerAccess } from 'zelto-app-base/service-client/streams';
import { attendRoom, ownRoomOf } from './chat/attendance';
import { type Call, type Context, done, type Endpoints, isoTime, OWN_SOCKET_ADDRESS, Refusal } from './endpoint';
import type { Gateway } from './gateway';
import { page } from './paging';
import type { Pass, Stream } from './records';
import { isBlocked, isChatContact, relate, relation } from './relations';
import {
  announceStream,
  advertiseStream,
  endStream,
  isPasscode,
  mayWatch,
  removeViewer,
  subscribeModeOf,
  TOUCH_INTERVAL,
} from './streamLife';

/**
 * Also the reply if the caller can't find a stream, so the code alone doesn't tell the two cases
 * apart.
 */
const WRONG_PASSCODE = { code: 1 };
/**
 * The caller can see the stream, but its policy doesn't admit them with what they have sent.
 */
const NOT_ALLOWED = { code: 7 };
/** There is no gateway, or nobody is publishing. */
const NO_STREAM = { code: 9 };

/** How many of the latest viewers are sent to a device. */
const LATEST_VIEWERS = 30;

/**
 * Registers a new random path for each call, so one person can hold several passes, each with its
 * own AbortController. The key in `passes` is the path without the address. The count is read
 * here, so a viewer must be in `viewers` before the call to be included.
 */
function accessTo(gateway: Gateway, { room, viewers, passes }: Stream, holder: Omit<Pass, 'life'>): StreamAccess {
  const path = `/gateway/${randomUUID()}`;
  passes.set(path, { ...holder, life: new AbortController() });
  return {
    streamUrl: OWN_SOCKET_ADDRESS + path,
    streamAccessToken: gateway.createToken(),
    streamRoom: room.room,
    streamPin: room.pin,
    touchInterval: TOUCH_INTERVAL,
    noSubscribers: viewers.size,
  };
}

/** All live streams that the caller can see. */
const liveStreams = ({ data, user }: Call): Stream[] =>
  [...data.streams.values()].filter(({ startedTime, streamerId }) => startedTime && !isBlocked(data, user.id, streamerId));

/**
 * Also undefined for a stream that hasn't started or that a block hides. Use `data.streams.get`
 * where a stream in preparation matters.
 */
const findStream = (call: Call, streamerId: string) => liveStreams(call).find((stream) => stream.streamerId === streamerId);

/**
 * Has to be built for each caller, because `subscribeMode` depends on who asks. The stream must
 * have started.
 */
const streamReply = ({ data, user }: Call, stream: Stream): StreamWire => ({
  streamerId: stream.streamerId,
  startedTime: isoTime(stream.startedTime!),
  metaData: stream.metaData,
  streamMode: stream.mode,
  subscribeMode: subscribeModeOf(data, stream, user.id),
  noSubscribers: stream.viewers.size,
});

/**
 * Refuses callers whose stream is only prepared, so metadata, privacy and approvals can't be
 * changed before the start.
 */
function findOwn(call: Call): Stream {
  const stream = findStream(call, call.user.id);
  if (!stream) throw new Refusal('You are not live.');
  return stream;
}

/**
 * Missing or empty scopes become an empty set at the start, and that admits nobody.
 */
interface Policy {
  scopes?: string[];
  whitelist?: string[];
  passcode?: string | null;
}

/**
 * Scopes are replaced as a whole, while the whitelist changes by single entries. A missing field
 * leaves its part unchanged; null removes the passcode.
 */
interface PolicyChange extends Omit<Policy, 'whitelist'> {
  addedWhitelist?: string[];
  removedWhitelist?: string[];
}

const publishing = {
  /** Creates a room for the caller's stream. Ends the caller's previous stream. */
  async prepareStream(call: Call<{ streamMode?: StreamMode }>) {
    const { data, gateway, user, request } = call;
    if (!gateway) return NO_STREAM;
    const room = await gateway.createRoom();
    // Looked up only after the room exists, since another call may have prepared a stream during
    // the await. If creating the room fails, the earlier stream goes on.
    const earlier = data.streams.get(user.id);
    // Must come before the new stream is stored, because both have the same key.
    if (earlier) endStream(call, earlier);
    // `startedTime` is left out on purpose: without it, `liveStreams` skips the stream until
    // `startStream` sets it.
    const stream: Stream = {
      streamerId: user.id,
      mode: request.streamMode ?? 'chatcam',
      room,
      scopes: new Set(),
      whitelist: new Set(),
      approved: new Set(),
      touchedTime: Date.now(),
      viewers: new Map(),
      passes: new Map(),
      informed: new Set(),
    };
    data.streams.set(user.id, stream);
    return done(accessTo(gateway, stream, { userId: user.id }));
  },

  startStream(call: Call<{ metaData?: string; subscribePolicy: Policy }>) {
    const { data, user, request } = call;
    const { metaData, subscribePolicy } = request;
    // Read directly from the map, since `findStream` would not return a stream that is yet to
    // start.
    const stream = data.streams.get(user.id);
    if (!stream) return NO_STREAM;
    // A repeated call changes nothing and announces nothing, but still gets the original start
    // time.
    if (!stream.startedTime) {
      const { scopes, whitelist, passcode } = subscribePolicy;
      stream.startedTime = Date.now();
      stream.metaData = metaData;
      stream.scopes = new Set(scopes);
      stream.whitelist = new Set(whitelist);
      stream.passcode = passcode ?? undefined;
      attendRoom(call, ownRoomOf(data, user.id), user.id);
      // The policy must be stored by now, because the message tells people their `subscribeMode`.
      announceStream(call, stream);
      if (stream.mode === 'livestream') advertiseStream(call, stream);
    }
    return done({ streamStartedTime: isoTime(stream.startedTime) });
  },

  updateChatcamMetaData(call: Call<{ metaData: string }>) {
    const { metaData } = call.request;
    const stream = findOwn(call);
    stream.metaData = metaData;
    const fields = { streamerId: stream.streamerId, metaData };
    call.pushes.send(stream.viewers.keys(), NOTIFICATION_ACTION_STREAM_UPDATE_META_DATA, fields);
  },

  updateChatcamPrivacy(call: Call<PolicyChange>) {
    const { scopes, addedWhitelist = [], removedWhitelist = [], passcode } = call.request;
    const stream = findOwn(call);
    if (scopes) stream.scopes = new Set(scopes);
    // Undefined keeps the passcode, null removes it, and a text replaces it.
    if (passcode !== undefined) stream.passcode = passcode ?? undefined;
    // Removals come first, so an id in both lists ends up on the whitelist.
    for (const id of removedWhitelist) stream.whitelist.delete(id);
    for (const id of addedWhitelist) stream.whitelist.add(id);
    // Tells people their new mode, for instance 'unknown' for someone just taken off the
    // whitelist.
    announceStream(call, stream);
  },

  /** Ignores a stream that is still being prepared, since a delayed call may refer to the previous one. */
  endStream(call: Call) {
    const stream = findStream(call, call.user.id);
    // This is the function from `streamLife`, not a recursive call: a method's name isn't in scope
    // in its own body.
    if (stream) endStream(call, stream);
  },

  /** Only people who have asked are notified, because their phones open the stream at once. */
  respondChatcamRequest(call: Call<{ approvedList?: string[] }>) {
    const { data } = call;
    const { approvedList = [] } = call.request;
    // Comes before `findOwn`, so an empty list is accepted even from someone who isn't live.
    if (!approvedList.length) return;
    const { approved, streamerId, mode } = findOwn(call);
    // Everyone listed gets access, including those who haven't asked. Repeats have no effect on
    // the set.
    for (const id of approvedList) approved.add(id);
    const fields = { streamerId, streamMode: mode };
    // Has to be read before the flags are cleared below. If Yen has asked and Hoa hasn't,
    // approving both gives ['yen'] the first time and [] the second, so nobody is notified twice.
    const askers = approvedList.filter((id) => relation(data, id, streamerId).asksToWatch);
    for (const id of askers) relate(data, id, streamerId, { asksToWatch: false });
    call.pushes.send(askers, NOTIFICATION_ACTION_STREAM_RESPOND_APPROVE, fields);
  },

  getChatcamViewerList(call: Call<{ id?: string; loadMore?: string; limit?: number }>) {
    const { id = call.user.id, loadMore, limit } = call.request;
    // Without a visible stream the list is empty, not an error. The order is that of joining.
    const viewers = [...(findStream(call, id)?.viewers.keys() ?? [])].map((viewerId) => ({ id: viewerId }));
    const { items, nextToken } = page(viewers, { size: limit, nextToken: loadMore });
    return done({ members: items.map((viewer) => viewer.id), loadMore: nextToken });
  },
} satisfies Endpoints;

/** In ms: how long an early viewer waits for the publisher, and how often the gateway is asked meanwhile. */
const LONGEST_WAIT = 10_000;
/**
 * Allows about 100 looks within the longest wait, fewer if the gateway is slow to answer.
 */
const TIME_BETWEEN_LOOKS = 100;

/**
 * Resolves to the publisher's id, or to undefined if the stream has ended. The gateway lists a publisher only after
 * receiving video, slightly later than others learn of the stream.
 */
async function awaitPublisher({ data }: Context, gateway: Gateway, stream: Stream): Promise<number | undefined> {
  // Compares the object and not just the id, because the streamer may have prepared another stream
  // under the same key during the wait.
  const isOn = () => data.streams.get(stream.streamerId) === stream;
  // When this time has passed, the result is undefined as well, and the viewer gets the same reply
  // as for an ended stream.
  const giveUpTime = Date.now() + LONGEST_WAIT;
  while (isOn() && Date.now() < giveUpTime) {
    // A failure while the stream is on reaches the caller. The first id found is kept in
    // `stream.publisher`: if a later look finds 4 after 3, the viewer still gets 3.
    const publisher = await gateway.findPublisher(stream.room).catch((failure) => {
      // an ended stream no longer has a room
      if (isOn()) throw failure;
    });
    // a viewer could take the streamer's place in the room after a lost connection
    if (publisher && isOn()) return (stream.publisher ??= publisher);
    await wait(TIME_BETWEEN_LOOKS);
  }
  return undefined;
}

const watching = {
  getChatCamList(call: Call<{ scope?: string; id?: string; ids?: string[] }>) {
    const { data, user } = call;
    const { scope, id = '', ids } = call.request;
    const isAsked = ({ streamerId }: Stream) => {
      // The caller's own stream is left out even if `ids` names it. `ids` and `scope` narrow the
      // list together.
      if (streamerId === user.id || (ids && !ids.includes(streamerId))) return false;
      // An unknown conversation gives undefined, which the filter treats as no match.
      if (scope === 'room') return data.conversations.get(id)?.members.has(streamerId);
      // With no scope, or one not named here, the streams that are left all pass.
      return scope !== 'chatlist' || isChatContact(data, user.id, streamerId);
    };
    return liveStreams(call)
      .filter(isAsked)
      .map((stream) => streamReply(call, stream));
  },

  getChatcamInfo(call: Call<{ id: string }>) {
    const stream = findStream(call, call.request.id);
    // Null stands for a stream that is absent, not started or hidden by a block.
    return stream ? streamReply(call, stream) : null;
  },

  checkStreamPasscode(call: Call<{ streamerId: string; passcode?: string }>) {
    const stream = findStream(call, call.request.streamerId);
    // Only checks the passcode and remembers nothing, so the viewer has to send it again in order
    // to subscribe.
    return stream && isPasscode(stream, call.request.passcode) ? done() : WRONG_PASSCODE;
  },

  requestChatcam(call: Call<{ id: string }>) {
    const stream = findStream(call, call.request.id);
    if (!stream) throw new Refusal('Nobody is live there.');
    // `respondChatcamRequest` looks for this flag to decide whom to notify. It is kept between the
    // two people, not in the stream.
    relate(call.data, call.user.id, stream.streamerId, { asksToWatch: true });
    call.pushes.send(stream.streamerId, NOTIFICATION_ACTION_STREAM_REQUEST, { userId: call.user.id });
  },

  async subcribeStream(call: Call<{ streamerId: string; passcode?: string }>) {
    const { data, gateway, pushes, user } = call;
    const { streamerId, passcode } = call.request;
    const stream = findStream(call, streamerId);
    if (!gateway || !stream) return NO_STREAM;
    // Checked before the wait, so a refused viewer gets the answer at once.
    if (!mayWatch(data, stream, { userId: user.id, passcode })) return NOT_ALLOWED;

    const streamPublisher = await awaitPublisher(call, gateway, stream);
    if (!streamPublisher) return NO_STREAM;
    // Comes before the push and the pass so that both counts include this viewer. Subscribing
    // again only renews the time, since the map has one entry for each person.
    stream.viewers.set(user.id, Date.now());
    const fields = { streamerId, noSubscribers: stream.viewers.size };
    pushes.send(streamerId, NOTIFICATION_ACTION_STREAM_SUBCRIBE, fields);
    // The passcode is stored in the pass together with the user id, the same pair that `mayWatch`
    // takes.
    const access: ViewerAccess = {
      ...accessTo(gateway, stream, { userId: user.id, passcode }),
      sourceType: 'videoroom',
      streamPublisher,
      streamMetaData: stream.metaData,
      streamStartedTime: isoTime(stream.startedTime!),
    };
    return done(access);
  },

  unsubcribeStream(call: Call<{ streamerId: string }>) {
    const stream = findStream(call, call.request.streamerId);
    // Does nothing if the stream has already ended, so a late call gets no error.
    if (stream) removeViewer(call, stream, call.user.id);
  },
} satisfies Endpoints;

export const streamEndpoints = {
  ...publishing,
  ...watching,

  /** A sign of life from the device of the streamer or a viewer. */
  pingStream({ data, user, request }: Call<{ streamerId: string }>) {
    // Also finds a stream in preparation, so the streamer's pings count before the start.
    const stream = data.streams.get(request.streamerId);
    if (!stream) return NO_STREAM;
    const { viewers, streamerId } = stream;
    // A ping from anyone who is neither the streamer nor a current viewer doesn't add them to the
    // viewers.
    if (streamerId === user.id) stream.touchedTime = Date.now();
    else if (viewers.has(user.id)) viewers.set(user.id, Date.now());
    // Setting an existing key keeps its place in the map, so pings don't affect the order. If Yen
    // joins before Lan, the result is ['lan', 'yen'], whoever pinged last.
    return done({
      noSubscribers: viewers.size,
      latestSubscribers: [...viewers.keys()].reverse().slice(0, LATEST_VIEWERS),
    });
  },
} satisfies Endpoints;
