/*
 * Drives the gateway client through a pretended WebSocket and fake timers, so that each test
 * decides what the gateway sends and when. A session is created first, handles are attached to it,
 * and messages go through the handles; the tests follow that life up to the end of the session.
 * Much of it is about order and repetition: answers that come early, late or never, and callbacks
 * that must not run twice.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { JanusClient } from './index';
import type { PluginData } from './messages';
import { connectClient, openClient, type PretendedSocket, SESSION } from './testing';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

const lose = (socket: PretendedSocket) => socket.dispatchEvent(new Event('close'));

it('opens one session and keeps it alive until the connection is lost', () => {
  const { client, socket, success, error } = openClient();
  // openClient has already asked for a session, so this second request must not lead to another
  // create message or success call.
  client.createSession({ success, error });
  socket.dispatchEvent(new Event('open'));
  expect(socket.protocol).toBe('janus-protocol');
  expect(socket.sent).toEqual([{ janus: 'create', transaction: expect.stringMatching(/^[A-Za-z0-9]{12}$/), token: 'token' }]);
  // Broken JSON must be ignored, and the valid answer after it still opens the session.
  socket.tell('{"janus": ');
  socket.answer({ janus: 'success', data: { id: SESSION } });
  expect([success.mock.calls.length, client.isConnected()]).toEqual([1, true]);
  socket.take();

  // Two keepalives fit into 60 s; after the loss, the same time must bring none.
  vi.advanceTimersByTime(60_000);
  expect(socket.take()).toMatchObject(Array(2).fill({ janus: 'keepalive', session_id: SESSION, token: 'token' }));
  lose(socket);
  vi.advanceTimersByTime(60_000);
  expect(socket.take()).toEqual([]);
  expect(error.mock.calls).toEqual([['Lost connection to the gateway (is it down?)']]);
});

const open = (socket: PretendedSocket) => socket.dispatchEvent(new Event('open'));

// Each case gives the way of failing and the reason expected. Where an error is followed by a
// close, only the first of them is reported.
it.each<[string, (socket: PretendedSocket) => void, string]>([
  ['is refused', (socket) => (open(socket), socket.answer({ janus: 'error', error: { code: 403, reason: 'No' } })), 'No'],
  [
    'finds no gateway',
    (socket) => (socket.dispatchEvent(new Event('error')), lose(socket)),
    'Error connecting to the Janus WebSockets server: Is the gateway down?',
  ],
  ['is confirmed without an id', (socket) => (open(socket), socket.answer({ janus: 'success' })), 'Unknown error'],
  ['is closed before the answer', (socket) => (open(socket), lose(socket)), 'Lost connection to the gateway (is it down?)'],
])('reports once that a session %s', (_, fail, reason) => {
  const { client, socket, success, error } = openClient();
  fail(socket);
  expect(error.mock.calls).toEqual([[reason]]);
  expect([success.mock.calls.length, client.isConnected()]).toEqual([0, false]);

  // Without a connection, attach doesn't wait or throw; it reports at once through its own error
  // callback.
  const refused = vi.fn();
  client.attach({ plugin: 'janus.plugin.videoroom', error: refused });
  expect(refused).toHaveBeenCalledExactlyOnceWith('Is the gateway down? (connected=false)');
});

it('treats a session that has expired at the gateway as lost', () => {
  const { socket, error } = connectClient();
  // A timeout for another session id must not touch this one.
  socket.tell({ janus: 'timeout', session_id: SESSION + 1 });
  expect(error).not.toHaveBeenCalled();
  socket.tell({ janus: 'timeout', session_id: SESSION });
  expect([error.mock.calls.length, socket.isClosed]).toEqual([1, true]);
});

const event = (data: PluginData) => ({ janus: 'event', sender: 7, plugindata: { data } });
/**
 * A refusal by the plugin arrives as an ordinary event with an error code, whereas one by the
 * gateway has janus set to error.
 */
const REFUSAL = event({ videoroom: 'event', error_code: 433, error: 'Unauthorized (wrong pin)' });
const JOINED = { ...event({ videoroom: 'joined', id: 3 }), jsep: { type: 'offer' as const, sdp: 'v=0' } };

// The third column is the order of the callbacks. A refusal by the plugin calls error and also
// reaches onmessage, and an ack that comes later no longer calls success. A refusal by the gateway
// itself calls only error.
it.each([
  ['acknowledged, then answered', [{ janus: 'ack' }, JOINED], ['taken', 'joined offer']],
  ['answered before it is acknowledged', [JOINED, { janus: 'ack' }], ['joined offer', 'taken']],
  ['acknowledged, then refused', [{ janus: 'ack' }, REFUSAL], ['taken', '433 Unauthorized (wrong pin)', 'event ']],
  ['refused before it is acknowledged', [REFUSAL, { janus: 'ack' }], ['433 Unauthorized (wrong pin)', 'event ']],
  ['refused by the gateway itself', [{ janus: 'error', error: { code: 458, reason: 'No session' } }], ['458 No session']],
])('a message can be %s', (_, answers, expected) => {
  const { attach, socket } = connectClient();
  const told: string[] = [];
  // Without a jsep the text ends in a blank, as in the expected 'event '.
  const onmessage = (data: PluginData, jsep?: RTCSessionDescriptionInit) => told.push(`${data.videoroom} ${jsep?.type ?? ''}`);
  const handle = attach(7, { onmessage });
  handle.send({
    message: { request: 'join' },
    success: () => told.push('taken'),
    error: (reason) => told.push(String(reason)),
  });
  expect(socket.sent).toMatchObject([{ janus: 'message', body: { request: 'join' }, session_id: SESSION, handle_id: 7 }]);
  for (const answer of answers) socket.answer(answer);
  expect(told).toEqual(expected);
});

it.each([
  ['hangs up', { janus: 'hangup', sender: 7 }],
  ['stops sending video', event({ videoroom: 'updated', streams: [{ type: 'video', active: false }] })],
])('a stream ends when the gateway %s', (_, message) => {
  const { attach, client, socket } = connectClient();
  const [webrtcState, oncleanup] = [vi.fn(), vi.fn()];
  attach(7, { webrtcState, oncleanup });
  // Inactive audio doesn't end the stream while video is still active.
  socket.tell({
    ...event({
      videoroom: 'updated',
      streams: [
        { type: 'audio', active: false },
        { type: 'video', active: true },
      ],
    }),
  });
  expect(oncleanup).not.toHaveBeenCalled();
  socket.tell(message);
  expect([webrtcState.mock.calls, oncleanup.mock.calls.length]).toEqual([[[false]], 1]);
  // The handle stays registered and nothing is sent, so only the media has ended and the handle
  // isn't detached.
  expect([client.pluginHandles.size, socket.take()]).toEqual([1, []]);
});

it('detaches its handles, then ends the session, and closes the socket after the answer', () => {
  const { attach, client, error, socket } = connectClient();
  const oncleanup = vi.fn();
  attach(7, { oncleanup });
  attach(8, { oncleanup });
  const success = vi.fn();
  client.destroySession({ success });
  // The handles are cleaned up at once, before the gateway has answered anything.
  expect(oncleanup).toHaveBeenCalledTimes(2);
  expect(socket.sent.map(({ janus, handle_id }) => [janus, handle_id])).toEqual([
    ['detach', 7],
    ['detach', 8],
    ['destroy', undefined],
  ]);
  // Only an answer with the client's own session id completes the end.
  socket.answer({ janus: 'success', session_id: SESSION + 1 });
  expect([success.mock.calls.length, socket.isClosed]).toEqual([0, false]);
  socket.answer({ janus: 'success', session_id: SESSION });
  // After a wanted end, a close event doesn't count as a lost connection and reports no error.
  lose(socket);
  expect([success.mock.calls.length, socket.isClosed, error.mock.calls.length]).toEqual([1, true, 0]);
});

// In both cases there is no usable session to end at the gateway, so success comes without waiting
// for an answer.
it.each<[string, () => { client: JanusClient; socket: PretendedSocket }]>([
  ['before it is confirmed', openClient],
  [
    'after the connection was lost',
    () => {
      const { attach, ...connected } = connectClient();
      attach(7);
      lose(connected.socket);
      return connected;
    },
  ],
])('destroying a session %s closes everything', (_, connect) => {
  const { client, socket } = connect();
  const success = vi.fn();
  client.destroySession({ success });
  expect([success.mock.calls.length, socket.isClosed, client.pluginHandles.size]).toEqual([1, true, 0]);
  // The socket may still report that it has opened; no create message may follow then.
  open(socket);
  expect(socket.take()).toEqual([]);
});

it('closes the socket even if the gateway never answers, and rejects handles that arrive late', () => {
  const { client, socket } = connectClient();
  const [attached, error] = [vi.fn(), vi.fn()];
  client.attach({ plugin: 'janus.plugin.videoroom', success: attached });
  // This is the transaction of the attach request, needed to answer it after the session was given
  // up.
  const { transaction } = socket.sent[0]!;
  client.destroySession({ error });
  socket.tell({ janus: 'success', transaction, data: { id: 7 } });
  // No answer to the destroy message comes within 5 s, so the client closes the socket itself and
  // calls error.
  vi.advanceTimersByTime(5000);
  expect([attached.mock.calls.length, socket.isClosed]).toEqual([0, true]);
  expect(error).toHaveBeenCalledExactlyOnceWith('Failed to destroy the gateway: Is the gateway down?');
});
