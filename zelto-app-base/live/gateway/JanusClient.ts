/*
 * Keeps one session with a Janus video gateway over a WebSocket and passes requests and events
 * between the gateway and the plugin handles. `createSession` opens the socket and asks for a
 * session; once `confirm` has stored its id, `attach` can create handles, whose messages go
 * through `_sendMessage`. Requests leave through `write` with a random transaction id.
 * `_handleEvent` uses that id to find the waiting callback, or the sender id to find the handle.
 * Connections and media come from `PeerClient`, which shares the `pluginHandles` map.
 * `destroySession` is final, because `isEnding` is never reset.
 */
import { attempt } from 'platform/subscription';
import { openSocket } from 'platform/webrtc';
import { JANUS_SERVER, STUN_SERVER } from 'zelto-app-base/model/streams';
import { JanusPluginHandle, type HandleCallbacks, type SendOptions } from './JanusPluginHandle';
import type { Callbacks, Candidate, Failure, JanusEvent, JanusRequest, PluginData } from './messages';
import { PeerClient } from './PeerClient';

export interface JanusOptions {
  /** Address of the gateway. */
  server: string;
  /** Sent with every request, like `apiSecret`. */
  token?: string;
  apiSecret?: string;
  /** In ms. */
  wsKeepAliveInterval: number;
  iceServers: RTCIceServer[];
}

const DEFAULT_OPTIONS: JanusOptions = {
  server: JANUS_SERVER,
  wsKeepAliveInterval: 30_000,
  iceServers: STUN_SERVER ? [{ urls: STUN_SERVER }] : [],
};

const LETTERS = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789';

const NOT_CONNECTED = 'Is the gateway down? (connected=false)';
const NO_GATEWAY = 'Error connecting to the Janus WebSockets server: Is the gateway down?';
const LOST = 'Lost connection to the gateway (is it down?)';
const NOT_DESTROYED = 'Failed to destroy the gateway: Is the gateway down?';
const UNKNOWN = 'Unknown error';

/** How long to wait for the answer when ending a session, in ms. Closing the socket ends it too. */
const TIME_TO_END = 5000;

type SocketHandlers = { [Name in keyof WebSocketEventMap]?: (event: WebSocketEventMap[Name]) => void };

export interface AttachOptions extends HandleCallbacks {
  plugin: string;
}

/**
 * Unreadable text and a literal `null` both give `undefined`, so callers need a single check.
 */
function parse(text: string): JanusEvent | undefined {
  try {
    return (JSON.parse(text) as JanusEvent | null) ?? undefined;
  } catch {
    return undefined;
  }
}

/** Viewers get no hang-up event when the publisher leaves, only an update without active streams. */
const isStreamOver = ({ videoroom, streams }: PluginData) =>
  videoroom === 'updated' && Boolean(streams?.length) && streams!.every(({ active }) => active === false);

/**
 * Client of the video gateway for one published or watched stream. It serves one session only; after that has ended or
 * was lost, create a new client.
 */
export class JanusClient extends PeerClient {
  options = DEFAULT_OPTIONS;
  private connected = false;
  private sessionId?: number;
  private webSocket?: WebSocket;
  /**
   * Kept because `removeEventListener` needs the very functions that were added.
   */
  private wsHandlers: SocketHandlers = {};
  private wsKeepaliveTimeoutId?: ReturnType<typeof setTimeout>;
  /** Callbacks for requests that the gateway hasn't acknowledged yet. */
  private readonly transactions = new Map<string, (reply: JanusEvent) => void>();
  /**
   * Callbacks for messages that a plugin may refuse. It does so with an event, which may arrive before the
   * acknowledgement.
   */
  private readonly refusals = new Map<string, (reason: Failure) => void>();
  private reportFailure?: (reason: Failure) => void;
  /** Whether the session is still being opened. */
  private isOpening = false;
  /**
   * Set by `destroySession`. It blocks new requests while the connection is still up to send the
   * last ones.
   */
  private isEnding = false;

  constructor(options: Partial<JanusOptions> = {}) {
    super();
    this.init(options);
  }

  /**
   * Starts from the defaults again, so options from an earlier call are dropped.
   */
  init(options: Partial<JanusOptions>): void {
    this.options = { ...DEFAULT_OPTIONS, ...options };
  }

  isConnected(): boolean {
    return this.connected;
  }

  /**
   * Picks each character by a random index: with 62 letters and digits, a random value of 0.5
   * gives index 31, which is `f`.
   */
  _createRandomString(length = 12): string {
    return Array.from({ length }, () => LETTERS[Math.floor(Math.random() * LETTERS.length)]).join('');
  }

  /** Sends a request and returns its transaction id, which the answer contains. */
  private write(request: JanusRequest, handle_id?: number, jsep?: RTCSessionDescriptionInit): string {
    const transaction = this._createRandomString();
    const { token, apiSecret: apisecret } = this.options;
    // The client's own `session_id` comes after the spread and wins over one in the request.
    // Undefined fields, such as a missing `token` or the session id before `create` is answered,
    // vanish in the JSON text.
    const message = { ...request, transaction, token, apisecret, jsep, session_id: this.sessionId, handle_id };
    this.webSocket?.send(JSON.stringify(message));
    return transaction;
  }

  /** `error` is called for everything that prevents or ends the session, except `destroySession`. */
  createSession({ success, error }: Callbacks): void {
    // A second call while a socket exists is ignored, without calling either callback.
    if (this.webSocket) return;
    // Ends the opening phase first, so that the `close` event after a failed connection isn't
    // reported a second time by `loseConnection`.
    this.reportFailure = (reason) => {
      this.isOpening = false;
      error?.(reason);
    };
    let socket: WebSocket;
    try {
      socket = openSocket(this.options.server, 'janus-protocol');
    } catch {
      return this.reportFailure(NO_GATEWAY);
    }
    this.webSocket = socket;
    this.isOpening = true;
    this.wsHandlers = {
      open: () => this.transactions.set(this.write({ janus: 'create' }), (reply) => this.confirm(reply, success)),
      message: ({ data }) => {
        const event = parse(data as string);
        if (event) attempt(() => this._handleEvent(event));
      },
      error: () => this.reportFailure!(NO_GATEWAY),
      close: () => this.loseConnection(),
    };
    for (const [name, handler] of Object.entries(this.wsHandlers)) socket.addEventListener(name, handler as () => void);
  }

  /**
   * Completes `createSession`. An answer without a session id counts as a failure, even if it says
   * `success`. The state is set before `success` is called, so that the caller can attach a handle
   * right there.
   */
  private confirm({ janus, data, error }: JanusEvent, success?: () => void): void {
    if (janus !== 'success' || !data?.id) return this.reportFailure!(error?.reason ?? UNKNOWN);
    this.isOpening = false;
    this.scheduleKeepAlive();
    this.connected = true;
    this.sessionId = data.id;
    success?.();
  }

  private loseConnection(): void {
    if (!this.connected && !this.isOpening) return;
    this.connected = false;
    this.closeSocket();
    this.reportFailure!(LOST);
  }

  private closeSocket(): void {
    clearTimeout(this.wsKeepaliveTimeoutId);
    // Handlers go before the socket is closed, otherwise closing it here would come back as a lost
    // connection.
    for (const [name, handler] of Object.entries(this.wsHandlers)) {
      this.webSocket?.removeEventListener(name, handler as () => void);
    }
    this.webSocket?.close();
    this.webSocket = undefined;
  }

  private scheduleKeepAlive(): void {
    this.wsKeepaliveTimeoutId = setTimeout(() => this._keepAlive(), this.options.wsKeepAliveInterval);
  }

  private _keepAlive(): void {
    // Ends the chain of timers once the connection is gone. Until then each run schedules the
    // next, by default after 30 seconds.
    if (!this.options.server || !this.connected || !this.webSocket) return;
    this.scheduleKeepAlive();
    this.write({ janus: 'keepalive', session_id: this.sessionId });
  }

  /**
   * False from the start of `destroySession` on, although `connected` is still true while the
   * session is being ended.
   */
  private get canAsk(): boolean {
    return this.connected && Boolean(this.webSocket) && !this.isEnding;
  }

  attach(callbacks: AttachOptions): void {
    const { plugin, success, error } = callbacks;
    if (!this.canAsk) return error?.(NOT_CONNECTED);
    if (!plugin) return error?.('Invalid plugin');
    this.transactions.set(this.write({ janus: 'attach', plugin }), (reply) => {
      // A handle created now would miss the cleanup in `destroySession`. Neither callback is
      // called.
      if (this.isEnding) return;
      if (reply.janus !== 'success' || !reply.data?.id) return error?.(`Ooops: ${reply.error?.code} ${reply.error?.reason}`);
      const handle = new JanusPluginHandle(this, plugin, reply.data.id, callbacks);
      this.pluginHandles.set(handle.id, handle);
      success?.(handle);
    });
  }

  _sendMessage(handleId: number, { message, jsep, ...own }: SendOptions): void {
    const { callbacks } = this.pluginHandles.get(handleId) ?? {};
    const success = own.success ?? (() => callbacks?.success?.());
    const error = own.error ?? ((reason) => callbacks?.error?.(reason));
    if (!this.canAsk) return error(NOT_CONNECTED);
    const transaction = this.write({ janus: 'message', body: message }, handleId, jsep);
    this.refusals.set(transaction, error);
    this.transactions.set(transaction, (reply) => {
      // An acknowledgement only means receipt, so the entry in `refusals` stays for the plugin's
      // event, which carries the same transaction id.
      if (reply.janus === 'ack') return success();
      this.refusals.delete(transaction);
      if (reply.janus === 'success') success(reply.plugindata?.data);
      else error(reply.error ? `${reply.error.code} ${reply.error.reason}` : UNKNOWN);
    });
  }

  sendTrickleCandidate(handleId: number, candidate: Candidate): void {
    if (this.canAsk) this.write({ janus: 'trickle', candidate }, handleId);
  }

  protected sendHangup(handleId: number): void {
    this.write({ janus: 'hangup' }, handleId);
  }

  _handleEvent(event: JanusEvent): void {
    const { janus, transaction = '', sender, plugindata, jsep } = event;
    const handle = this.pluginHandles.get(sender!);
    const callbacks = handle?.callbacks;
    switch (janus) {
      case 'ack':
      case 'success':
      case 'error': {
        const reply = this.transactions.get(transaction);
        // Removed before the call, so that a transaction is answered only once. Replies that
        // nobody waits for, such as those to keep-alives, find no entry and are dropped.
        this.transactions.delete(transaction);
        return reply?.(event);
      }
      case 'event':
        return handle && plugindata && this.receive(handle, plugindata.data, transaction, jsep);
      case 'webrtcup':
        return callbacks?.webrtcState?.(true);
      case 'hangup':
        return this.hangUp(handle);
      case 'media':
        return callbacks?.mediaState?.(event.type, event.receiving);
      case 'slowlink':
        return callbacks?.onslowlink?.(event.uplink, event.nacks ?? event.lost);
      case 'detached':
        return callbacks?.ondetached?.();
      case 'timeout':
        return event.session_id === this.sessionId ? this.loseConnection() : undefined;
    }
  }

  private receive(handle: JanusPluginHandle, data: PluginData, transaction: string, jsep?: RTCSessionDescriptionInit): void {
    const refuse = this.refusals.get(transaction);
    this.refusals.delete(transaction);
    if (data.error_code !== undefined) {
      // An acknowledgement that arrives after the refusal must not call `success` any more. For
      // example, `error_code` 426 with `error` "No such room" is reported as "426 No such room";
      // `onmessage` still gets the data too.
      this.transactions.delete(transaction);
      refuse?.(`${data.error_code} ${data.error}`);
    }
    handle.callbacks.onmessage?.(data, jsep);
    if (isStreamOver(data)) this.hangUp(handle);
  }

  private hangUp(handle?: JanusPluginHandle): void {
    // The owner hears that media has stopped before `hangup` triggers `oncleanup`. No request is
    // sent, since the news came from the gateway itself.
    handle?.callbacks.webrtcState?.(false);
    handle?.hangup();
  }

  /** Closes the connection of a handle and detaches the handle. */
  _destroyHandle(handleId: number, { success, error }: Callbacks = {}): void {
    // Needs the entry in `pluginHandles`, so it comes before the deletion. It also runs without a
    // connection, so that camera and microphone are released even then.
    this._cleanupWebrtc(handleId);
    // Checks `connected` rather than `canAsk`, because `destroySession` detaches the handles after
    // it has set `isEnding`.
    if (!this.connected) return error?.(NOT_CONNECTED);
    this.write({ janus: 'detach' }, handleId);
    this.pluginHandles.delete(handleId);
    success?.();
  }

  /** Closes everything. Camera, microphone and connections are closed at once, in any state of the session. */
  destroySession(callbacks: Callbacks = {}): void {
    const wasEnding = this.isEnding;
    this.isEnding = true;
    for (const handleId of Array.from(this.pluginHandles.keys())) this._destroyHandle(handleId);
    this.pluginHandles.clear();
    this.closeUnusedCamera();
    // A second call while the first waits for the gateway neither sends `destroy` again nor closes
    // the socket; it only reports success. If the session never opened or was lost, there is
    // nobody to ask and the socket is closed directly.
    if (this.connected && this.webSocket && !wasEnding) return this.endSession(this.webSocket, callbacks);
    if (!wasEnding) this.closeSocket();
    callbacks.success?.();
  }

  private endSession(socket: WebSocket, { success, error }: Callbacks): void {
    // closing the socket is no longer an error
    for (const name of ['error', 'close'] as const) socket.removeEventListener(name, this.wsHandlers[name] as () => void);
    const waiting = new AbortController();
    const { signal } = waiting;
    // Shared exit for answer, failure and timeout. Aborting first removes the listeners added
    // below, so that the `close` caused by `closeSocket` can't also run `fail`.
    const end = (report?: () => void) => {
      clearTimeout(timer);
      waiting.abort();
      this.closeSocket();
      report?.();
    };
    const fail = () => end(() => error?.(NOT_DESTROYED));
    const timer = setTimeout(fail, TIME_TO_END);
    for (const name of ['error', 'close']) socket.addEventListener(name, fail, { signal });
    const transaction = this.write({ janus: 'destroy' });
    const receiveReply = ({ data }: MessageEvent<string>) => {
      const reply = parse(data);
      // Other messages may still arrive before the answer, so both ids must match.
      if (reply?.transaction === transaction && reply.session_id === this.sessionId) end(success);
    };
    socket.addEventListener('message', receiveReply, { signal });
  }
}
