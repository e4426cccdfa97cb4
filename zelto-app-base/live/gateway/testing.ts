/*
 * Lets unit tests play the gateway without a network. `PretendedSocket` takes the place of the
 * global WebSocket, records what the client sends and delivers the replies that a test makes up.
 * `openClient` stops while the session is still being requested; `connectClient` goes on to
 * confirm it and adds a way to attach handles.
 */
import { expect, vi } from 'vitest';
import { type AttachOptions, JanusClient, type JanusPluginHandle } from './index';
import type { JanusEvent } from './messages';

type Sent = Record<string, unknown> & { janus: string; transaction: string };

/** Fake gateway side of the connection. */
export class PretendedSocket extends EventTarget {
  static latest: PretendedSocket;
  readonly sent: Sent[] = [];
  isClosed = false;

  constructor(
    readonly address: string,
    readonly protocol: string,
  ) {
    super();
    PretendedSocket.latest = this;
  }

  send(text: string): void {
    this.sent.push(JSON.parse(text) as Sent);
  }

  /**
   * Only takes note; no "close" event follows, so a test that needs one must dispatch it.
   */
  close(): void {
    this.isClosed = true;
  }

  /**
   * Text is delivered unchanged, so a test can also send something that isn't valid JSON.
   */
  tell(event: Partial<JanusEvent> | string): void {
    const data = typeof event === 'string' ? event : JSON.stringify(event);
    this.dispatchEvent(new MessageEvent('message', { data }));
  }

  /** Answers the last request. */
  answer(event: Partial<JanusEvent>): void {
    this.tell({ transaction: this.sent.at(-1)!.transaction, ...event });
  }

  /** Returns and removes everything that was sent since the last call. */
  take = () => this.sent.splice(0);
}

export const SESSION = 5010826789502146;

/** A client that waits for its session to be confirmed. */
export function openClient() {
  // Must come before the client opens its connection, or it would use the real WebSocket.
  vi.stubGlobal('WebSocket', PretendedSocket);
  const client = new JanusClient({ server: 'wss://gateway.test', token: 'token' });
  const [success, error] = [vi.fn<() => void>(), vi.fn<(reason: unknown) => void>()];
  client.createSession({ success, error });
  const socket = PretendedSocket.latest;
  return { client, socket, success, error };
}

/** A client with a session, and a function that attaches handles. */
export function connectClient() {
  const opened = openClient();
  const { client, socket } = opened;
  socket.dispatchEvent(new Event('open'));
  socket.answer({ janus: 'success', data: { id: SESSION } });
  // Removes the requests of the setup, so that a test's first `take` returns only what it caused
  // itself.
  socket.take();
  function attach(id: number, callbacks: Partial<AttachOptions> = {}): JanusPluginHandle {
    let attached: JanusPluginHandle | undefined;
    const success = (handle?: JanusPluginHandle) => void (attached ??= handle);
    // `success` comes last and so replaces one given in `callbacks`.
    client.attach({ plugin: 'janus.plugin.videoroom', ...callbacks, success });
    socket.answer({ janus: 'success', data: { id } });
    expect(attached).toBeDefined();
    socket.take();
    return attached!;
  }
  return { ...opened, attach };
}
