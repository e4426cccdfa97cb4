/*
 * Puts `live` on the page, through which tests publish and watch streams with the real client.
 * Both functions go through `open`, which creates a session, attaches a handle and joins the room;
 * from then on the given `Answer` reacts to the gateway's messages until the connection comes up.
 * Callbacks leave their names in `told`, in order. A stream must be published before one can be
 * watched.
 */
import { createElement } from 'react';
import { createRoot } from 'react-dom/client';
import { StreamView } from 'platform/webrtc';
import { JanusClient, type JanusPluginHandle, type PluginData } from './index';

export interface Room {
  url: string;
  token: string;
  room: number;
  pin: string;
}

interface Stream {
  client: JanusClient;
  handle: JanusPluginHandle;
  /** The gateway's id of a publisher. */
  feed?: number;
  media: MediaStream;
  /** The names of the callbacks that were called. */
  told: string[];
}

declare global {
  /** Functions for the tests of this page. */
  var live: {
    publish(room: Room): Promise<void>;
    watch(room: Room): Promise<void>;
    published: Stream;
    watched: Stream;
  };
}

type Answer = (stream: Stream, data: PluginData, jsep?: RTCSessionDescriptionInit) => void;

/** Resolves when media is being transferred. */
function open({ url, token }: Room, join: object, answer: Answer): Promise<Stream> {
  // Only the first outcome settles the promise. Later calls still add to `told`, for example
  // "down" after "up".
  return new Promise((resolve, reject) => {
    const client = new JanusClient({ server: url, token });
    // Starts incomplete: the callbacks below fill in `handle` and `media`. Tests hold this same
    // object, so they also see what is recorded after the promise has resolved.
    const stream = { client, told: [] as string[] } as Stream;
    const tell = (what: string) => () => void stream.told.push(what);
    const fail = (reason: unknown) => {
      stream.told.push(String(reason));
      reject(new Error(String(reason)));
    };
    const show = (media: MediaStream) => {
      stream.media = media;
      const view = document.getElementById('root')!.appendChild(document.createElement('div'));
      const style = { width: 160, height: 120 };
      createRoot(view).render(createElement(StreamView, { stream: media, muted: true, style }));
    };
    const attach = () =>
      client.attach({
        plugin: 'janus.plugin.videoroom',
        success(handle) {
          if (!handle) return;
          stream.handle = handle;
          // The handle is stored before joining, because the reply is handled with
          // `stream.handle`.
          handle.send({ message: join });
        },
        error: fail,
        onmessage: (data, jsep) => answer(stream, data, jsep),
        onlocalstream: show,
        onremotestream: show,
        onconnectionlost: tell('lost line'),
        oncleanup: tell('cleanup'),
        webrtcState(isUp) {
          stream.told.push(isUp ? 'up' : 'down');
          resolve(stream);
        },
      });
    client.createSession({ success: attach, error: fail });
  });
}

const offer: Answer = (stream, { videoroom, id }, jsep) => {
  const { handle } = stream;
  // The offer is made only after "joined", so the gateway's description comes with a later message
  // and must be applied before the return below.
  if (jsep) void handle.handleRemoteJsep({ jsep });
  if (videoroom !== 'joined') return;
  stream.feed = id;
  const message = { request: 'configure', audio: true, video: true, bitrate: 512_000 };
  void handle.createOffer({
    media: { audioRecv: false, videoRecv: false },
    success: (description) => handle.send({ message, jsep: description }),
  });
};

/**
 * For a viewer the roles are reversed: the gateway's offer comes with "attached", and the local
 * answer goes back with "start".
 */
const answerOffer: Answer = ({ handle }, { videoroom }, jsep) => {
  if (videoroom !== 'attached') return;
  void handle.createAnswer({
    jsep,
    media: { audioSend: false, videoSend: false, audioRecv: true },
    success: (description) => handle.send({ message: { request: 'start' }, jsep: description }),
  });
};

globalThis.live = {
  async publish(room) {
    const join = { request: 'join', room: room.room, pin: room.pin, ptype: 'publisher' };
    // Assigned only on success, so a refused attempt rejects and leaves `published` as it was.
    this.published = await open(room, join, offer);
  },
  async watch(room) {
    const join = { request: 'join', room: room.room, pin: room.pin, ptype: 'subscriber', feed: this.published.feed };
    this.watched = await open(room, join, answerOffer);
  },
} as typeof live;
