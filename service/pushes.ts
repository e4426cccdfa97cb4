import type { ServerResponse } from 'node:http';
import { isoTime, OWN_ADDRESS } from './endpoint';

interface Stream {
  token: string;
  /** The address that this device reached us by. */
  address: string;
  response: ServerResponse;
}

const toText = (value: unknown) => (typeof value === 'object' ? JSON.stringify(value) : String(value));

/** The push messages: a stream of server-sent events for each device. Nothing is kept for a device that isn't there. */
export class Pushes {
  /** Whose device a push token names. */
  private readonly owners = new Map<string, string>();
  private readonly streams = new Set<Stream>();

  bind(token: string, userId: string): void {
    this.owners.set(token, userId);
  }

  open(stream: Stream, isReconnection: boolean): void {
    const { response } = stream;
    response.writeHead(200, { 'Content-Type': 'text/event-stream', 'Cache-Control': 'no-store' });
    response.flushHeaders();
    this.streams.add(stream);
    response.on('close', () => this.streams.delete(stream));
    if (!isReconnection) return;
    this.write(stream, 'sync-request', { type: 'conversations' });
    // without a notification of its own it has the device count anew
    this.write(stream, 'notify', {});
  }

  /** Those who have a device that hears pushes now. */
  listeners(): Set<string> {
    return new Set(Array.from(this.streams, ({ token }) => this.owners.get(token) ?? ''));
  }

  /** Fields become texts: lists and records as JSON; absent ones are left out. Times are given as ISO 8601 texts. */
  send(userIds: string | Iterable<string>, action: string, fields: Record<string, unknown>): void {
    const receivers = new Set(typeof userIds === 'string' ? [userIds] : userIds);
    for (const stream of this.streams) {
      if (receivers.has(this.owners.get(stream.token) ?? '')) this.write(stream, action, fields);
    }
  }

  /** Ends the streams of a user's devices. */
  cut(userId: string): void {
    for (const stream of this.streams) {
      if (this.owners.get(stream.token) !== userId) continue;
      this.streams.delete(stream);
      stream.response.end();
    }
  }

  private write({ address, response }: Stream, action: string, fields: Record<string, unknown>): void {
    const record = { action, sentTime: isoTime(Date.now()), ...fields };
    const given = Object.entries(record).filter(([, value]) => value !== undefined && value !== null);
    const event = JSON.stringify(Object.fromEntries(given.map(([name, value]) => [name, toText(value)])));
    response.write(`data: ${event.replaceAll(OWN_ADDRESS, address)}\n\n`);
  }
}
