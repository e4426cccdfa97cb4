import type { ServerResponse } from 'node:http';
import { isoTime, OWN_ADDRESS } from './endpoint';

interface Stream {
  token: string;
  /** The service's URL as used by this device. */
  address: string;
  response: ServerResponse;
}

const toText = (value: unknown) => (typeof value === 'object' ? JSON.stringify(value) : String(value));

/**
 * Push messages, sent as a stream of server-sent events to each device. Messages for devices that aren't connected are
 * lost.
 */
export class Pushes {
  /** User ids by push token. */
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
    // a notification message without content makes the device reload its counts
    this.write(stream, 'notify', {});
  }

  /** The users with a connected device. */
  listeners(): Set<string> {
    return new Set(Array.from(this.streams, ({ token }) => this.owners.get(token) ?? ''));
  }

  /**
   * Converts all fields to strings: arrays and objects to JSON, and undefined ones are left out. Times must be given as
   * ISO 8601 strings.
   */
  send(userIds: string | Iterable<string>, action: string, fields: Record<string, unknown>): void {
    const receivers = new Set(typeof userIds === 'string' ? [userIds] : userIds);
    for (const stream of this.streams) {
      if (receivers.has(this.owners.get(stream.token) ?? '')) this.write(stream, action, fields);
    }
  }

  /** Closes the streams of a user's devices. */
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
